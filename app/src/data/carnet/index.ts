// What a carnet lists of a project’s gear, and what the chamber would refuse.

export { type AutoFillPlan, declaredValueOf, planCarnetAutoFill } from './autoFill'
export { carnetCategories } from './carnetCategories'
export { carnetIssueMessage, carnetStatus, checkedCarnet, validateCarnetMeta } from './carnetCheck'
export {
  type CarnetGap,
  type CarnetRow,
  flattenCarnetItems,
  gapsOf,
  serialsOf,
  travellingRows,
  unitsOf,
} from './carnetRows'
export { buildEAtaCsv } from './carnetTexts'
export { linkedParts, partOnlyHere } from './linkedParts'
export { type CaseContents, packedCases, packInto, totalsOfCase } from './packing'
