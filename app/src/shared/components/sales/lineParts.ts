import type { SalesLine } from './lineEdits'

/** Whether a line has no price of its own. */
export const isText = ({ part }: SalesLine): boolean => part === 'freetext' || part === 'subtotal'

/** Whether a line is counted by units and days, each for itself. */
export const isByDay = (line: SalesLine): line is SalesLine & { units: number; days: number } =>
  line.unit === 'day' && line.units !== undefined && line.days !== undefined

/** Whether the customer decides on both lines at once. */
export const isSameChoice = (one: SalesLine, other: SalesLine | undefined): boolean =>
  one.part === other?.part && one.group === other?.group

const isDecided = (line: SalesLine | undefined) => line?.part === 'alternative' || line?.part === 'optional'

/** Whether a heading stands above the line: what customers decide on has one, and so has what follows it. */
export const hasHeading = (line: SalesLine, before: SalesLine | undefined): boolean =>
  line.part ? !isSameChoice(line, before) : isDecided(before)
