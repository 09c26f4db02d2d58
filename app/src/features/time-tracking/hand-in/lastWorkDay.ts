/**
 * The last day on which people work in the week of a Monday, by the planned days up to the next Monday. Without a plan
 * that is Friday, and so it is where a shoot of several weeks was planned in one piece: nobody works through all of it.
 */
export function lastWorkDay(monday: number, planned: readonly number[]): number {
  const friday = monday + 4
  const goesOn = [friday, friday + 1, friday + 2, monday + 7].every((day) => planned.includes(day))
  return goesOn ? friday : (planned.findLast((day) => day < monday + 7) ?? friday)
}
