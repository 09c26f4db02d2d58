/*
 * Asks for a date and passes it on; the day itself is created or opened by the caller. Both cases
 * take the same way through `onStart`, and a known date only changes the wording of the button.
 */
import { useState } from 'react'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'

export interface NewDayDialogProps {
  /** The day that people work on: after midnight still the one before. */
  today: string
  /**
   * Needed only to see whether the picked date has a report already.
   */
  days: readonly ShootingDay[]
  /** Opens the day that there is already for a date. */
  onStart: (date: string) => void
  onClose: () => void
}

export function NewDayDialog({ today, days, onStart, onClose }: NewDayDialogProps) {
  const { t } = useTranslation()
  // Taken from `today` once: if midnight passes with the dialog open, the picked date stays.
  const [date, setDate] = useState(today)
  const isKnown = days.some((day) => day.date === date)
  const start = () => {
    // Without a date the dialog stays open.
    if (!date) return
    // Closes at once, as starting a day may go on for a while in the caller.
    onClose()
    onStart(date)
  }
  return (
    <Dialog
      isOpen
      width={400}
      title={t('dailyReport.newDay.title', 'New report')}
      onClose={onClose}
      onSubmit={start}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary" disabled={!date}>
            {isKnown
              ? t('dailyReport.newDay.open', 'Open report')
              : t('dailyReport.newDay.start', 'Start report')}
          </Button>
        </>
      }
    >
      <DayField label={t('dailyReport.newDay.date', 'Shooting day')} value={date} onChange={setDate} />
    </Dialog>
  )
}
