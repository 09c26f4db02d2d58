import type { SalesLine } from './lineEdits'

/** It has no price of its own. */
export const isText = ({ part }: SalesLine): boolean => part === 'freetext' || part === 'subtotal'

/** It is counted by units and days, each for itself. */
export const isByDay = (line: SalesLine): line is SalesLine & { units: number; days: number } =>
  line.unit === 'day' && line.units !== undefined && line.days !== undefined

/** The customer decides on both at once. */
export const isSameChoice = (one: SalesLine, other: SalesLine | undefined): boolean =>
  one.part === other?.part && one.group === other?.group
