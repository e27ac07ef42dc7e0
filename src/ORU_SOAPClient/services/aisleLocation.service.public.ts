import type { UserDetails, UserTypeEntry } from '@/ORU_Widgets_Components/components/user/user'
import { callStore, datatypes, differs, input, type WrapperOptions } from '../operation'

export const AisleLocationServicesPublic = {
  ALValidateUserJobCode({ user }: WrapperOptions & { application?: string }) {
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
      reply: 'ALValidateUserJobCodeResponse',
    })
  },
}

/** The bodies of this family call the country GB. */
const inBritain = (user: UserDetails): UserDetails =>
  user.country === 'UK' ? { ...user, country: 'GB' } : user
