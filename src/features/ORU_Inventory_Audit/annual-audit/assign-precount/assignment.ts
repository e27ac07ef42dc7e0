/** What to precount at a place, and a note for the associate who counts it. */
export interface PrecountWish {
  itemChoice?: 'EntireSection' | 'Individual'
  comments: string
}

/** The place to which a precount is assigned. */
export interface PrecountAssignmentLocation extends Required<PrecountWish> {
  type: 'SF'
  location: string
  name?: string
  /** The place's number on the store's own server. */
  id?: string
}

/** The user setting that makes the choice of fixtures show a success message. */
export const WAS_ASSIGNED = 'PrecountAssignedMessageShown'
