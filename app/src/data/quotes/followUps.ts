import type { Quote } from '@/data/records/customerQuotes'
import { stableId } from '@/shared/utils/stableId'

/** What is made from a quote, as its events call it. */
export type FollowUp = 'project_created' | 'contract_created' | 'order_confirmed'

/**
 * The id of what is made from a quote next: two devices that press at once make one. Whoever has deleted it and makes it
 * again gets another one, as the event of the first try stays.
 */
export const nextIdOf = ({ id, events = [] }: Quote, followUp: FollowUp): string =>
  stableId(`quote ${id} ${followUp} ${events.filter(({ action }) => action === followUp).length}`)
