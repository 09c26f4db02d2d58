/*
 * Puts together what is shown of the chosen day: its pay, the lines that explain it, the state of
 * its week, earlier days and the further fields. The week's review decides whether the day can
 * still be edited.
 */
import type { Agreement } from '@/data/records/customAgreements'
import { isComputed } from '@/data/time-tracking'
import { LockNote, type WeekActions } from '../hand-in/LockNote'
import { isLocked } from '../hand-in/weekReview'
import { DayDetails } from './DayDetails'
import type { DayProps } from './DayFields'
import { DayPay } from './DayPay'
import { EarlierDays } from './EarlierDays'
import { PayLines } from './PayLines'
import './DayPanel.css'

export interface DayPanelProps extends DayProps {
  agreement: Agreement | null
  week: WeekActions
}

/** Beside the list: what the chosen day pays, why, and what else there is to say of it. */
export const DayPanel = (props: DayPanelProps) => (
  <section className="day-panel ui-card">
    <DayPanelContent {...props} />
  </section>
)

/**
 * Apart from the card, so that the drawer can show the same content in its own frame. A locked
 * week keeps pay and explanations but loses the details. `onHandIn` is cleared after the spread of
 * `week`, because the later prop wins and the note here should not get that action.
 */
export function DayPanelContent({ agreement, week, ...day }: DayPanelProps) {
  const { sheet, entry } = day
  return (
    <>
      <DayPay {...day} agreement={agreement} isLocked={isLocked(week.review)} />
      {entry && isComputed(entry) && entry.payLines.length > 0 && (
        <PayLines sheet={sheet} agreement={agreement} entry={entry} />
      )}
      <LockNote sheet={sheet} {...week} onHandIn={undefined} />
      <EarlierDays {...day} />
      {!isLocked(week.review) && <DayDetails {...day} />}
    </>
  )
}
