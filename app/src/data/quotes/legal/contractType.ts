import type { Quote } from '@/data/records/customerQuotes'

/**
 * What kind of contract the paper names: the one that was chosen, and before that a rental as soon as own gear goes out.
 * Nothing is said of work alone: nobody rents a camera assistant.
 */
export const contractTypeOf = ({
  contractType,
  lineItems = [],
}: Pick<Quote, 'contractType' | 'lineItems'>): Quote['contractType'] =>
  contractType ?? (lineItems.some(({ gearRef }) => gearRef) ? 'mietvertrag' : undefined)
