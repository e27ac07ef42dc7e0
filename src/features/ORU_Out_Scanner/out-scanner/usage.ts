/** The name of this feature in the usage log. */
export const SECTION = 'Shelf Availability'
