/** In the usage log. */
export const SECTION = 'Shelf Availability'
