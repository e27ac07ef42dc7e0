import { padLeft } from '@/core/formats/helpers'
import type { ParamsOf } from '@/core/screens/place'

/** The department, and the category and topstock section in the form "0012-0003-XXXX". */
export const headingOf = ({ deptNbr, categoryNbr = '', sectionNbr = '' }: ParamsOf<'downstockPartOne'>) => ({
  titleLft: `Dept ${deptNbr}`,
  itemDsc1: `${fourDigits(categoryNbr)}-${fourDigits(sectionNbr)}-XXXX`,
})

export const fourDigits = (number: string | number) => padLeft(number, 4, '0')
