import type { Agreement } from '@/data/records/customAgreements'
import { isComputed } from '@/data/time-tracking'
import { LockNote } from '../hand-in/LockNote'
import { isLocked, type WeekReview } from '../hand-in/weekReview'
import { DayDetails } from './DayDetails'
import type { DayProps } from './DayFields'
import { DayPay } from './DayPay'
import { PayLines } from './PayLines'
import './DayPanel.css'

export interface DayPanelProps extends DayProps {
  agreement: Agreement | null
  /** Of the week of the day. */
  review: WeekReview
  onReopen: () => void
}

/** Beside the list: what the chosen day pays, why, and what else there is to say of it. */
export const DayPanel = (props: DayPanelProps) => (
  <section className="day-panel ui-card">
    <DayPanelContent {...props} />
  </section>
)

export function DayPanelContent({ agreement, review, onReopen, ...day }: DayPanelProps) {
  const { sheet, entry } = day
  return (
    <>
      <DayPay {...day} agreement={agreement} />
      {entry && isComputed(entry) && entry.payLines.length > 0 && (
        <PayLines sheet={sheet} agreement={agreement} entry={entry} />
      )}
      <LockNote review={review} onReopen={onReopen} />
      {!isLocked(review) && <DayDetails {...day} />}
    </>
  )
}
