import type { SalesLine } from './lineEdits'

/** Whether a line has no price of its own. */
export const isText = ({ part }: SalesLine): boolean => part === 'freetext' || part === 'subtotal'

/** Whether a line is counted by units and days, each for itself. */
export const isByDay = (line: SalesLine): line is SalesLine & { units: number; days: number } =>
  line.unit === 'day' && line.units !== undefined && line.days !== undefined

/** Whether the customer decides on both lines at once. */
export const isSameChoice = (one: SalesLine, other: SalesLine | undefined): boolean =>
  one.part === other?.part && one.group === other?.group
