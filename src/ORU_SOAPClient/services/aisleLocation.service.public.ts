/*
 * Asks the back end which user types an associate has, and which items of the store need an
 * expiration date. The first goes through callStore with one list of fields for both transports;
 * the second is a REST GET whose address carries the country and the site. The country is
 * rewritten from UK to GB only in the body of the first, while the address of the second takes
 * user.country as it stands.
 */
import type { UserDetails, UserTypeEntry } from '@/ORU_Widgets_Components/components/user/user'
import { callRest, callStore, datatypes, differs, input, url, type WrapperOptions } from '../operation'

export const AisleLocationServicesPublic = {
  ALValidateUserJobCode({ user }: WrapperOptions & { application?: string }) {
    // The reply's userTypeList may be a single entry or an array, so callers must cope with both.
    // The action is given here because it is a datatypes path, not the wsdl path that callStore
    // would derive from the service.
    return callStore<{ userTypeList?: UserTypeEntry | UserTypeEntry[] }>({
      user,
      path: '/backroom/ALValidateUserJobCode',
      account: 'backroom',
      service: 'alValidateUserJobCode',
      action: datatypes('alValidateUserJobCode'),
      gateway: '/ALValidateUserJobCode',
      application: 'AL',
      fields: {
        ALValidateUserJobCode: {
          input: input(inBritain(user), { deviceId: differs({ soap: 'MC40', gateway: 'MC-40' }) }),
        },
      },
      reads: 'ALValidateUserJobCodeResponse',
      forApp: true,
    })
  },

  /** Which items of the store need an expiration date. */
  ALExpirationDateIsMandatory({ user }: WrapperOptions) {
    return callRest({
      user,
      reads: true,
      forApp: true,
      dpdomain: 'Receiving',
      method: 'GET',
      urlSuffix: url`item-expiration-date-configuration/rs/ga/v1/transformation/${user.country}/validitems/site/${user.site}`,
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    })
  },
}

/** The bodies of this family call the country GB. */
const inBritain = (user: UserDetails): UserDetails =>
  user.country === 'UK' ? { ...user, country: 'GB' } : user
