/** What of a place is to be precounted, and what its counter is told. */
export interface PrecountWish {
  itemChoice?: 'EntireSection' | 'Individual'
  comments: string
}

/** The place that a precount is assigned to. */
export interface PrecountAssignmentLocation extends Required<PrecountWish> {
  type: 'SF'
  location: string
  name?: string
  /** What the store's own server calls it. */
  id?: string
}

/** The setting by which the choice of fixtures knows that it has a success to tell. */
export const WAS_ASSIGNED = 'PrecountAssignedMessageShown'
