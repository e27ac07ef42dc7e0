import { reactive } from 'vue'

export interface UserTypeEntry {
  userType: string
}

/** The signed-in associate. There is one record for the run, shared by all who hold it. */
export interface UserDetails {
  userid: string
  /** The store language code, such as "101". */
  language: string
  /** The language of the screens. */
  languageCode?: string
  siteType: string
  site: string
  country: string
  password: string
  token: string
  domain: string
  deviceId: string
  firstName: string
  lastName: string
  jobCode?: UserTypeEntry[]
  /** The site that a parent app named in its link. */
  siteId?: string
}

const details: UserDetails = reactive({
  userid: 'xyz',
  language: '101',
  siteType: 'Store',
  site: '',
  country: 'US',
  password: '',
  token: '',
  domain: 'HOMEOFFICE',
  deviceId: '',
  firstName: '',
  lastName: '',
})

export const user = {
  getUser: () => details,
}
