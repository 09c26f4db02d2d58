import type { SalesLine } from './lineEdits'

/** It has no price of its own. */
export const isText = ({ part }: SalesLine): boolean => part === 'freetext' || part === 'subtotal'

/** The customer decides on both at once. */
export const isSameChoice = (one: SalesLine, other: SalesLine | undefined): boolean =>
  one.part === other?.part && one.group === other?.group
