import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, Segmented } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatDate } from '@/shared/utils/dates'

interface FirstDayDialogProps {
  proposed: string
  /** Since when the rate has held that is changed now. */
  heldSince: string | undefined
  /** Gets the first day of the new rate; null where it corrects the one before. */
  onAnswer: (from: string | null) => void
  onCancel: () => void
}

/** Asks since when somebody has another rate, as days before it keep theirs. */
export function FirstDayDialog({ proposed, heldSince, onAnswer, onCancel }: FirstDayDialogProps) {
  const { t } = useTranslation()
  const [reach, setReach] = useState<'from' | 'all'>('from')
  const [from, setFrom] = useState(proposed)
  return (
    <ConfirmDialog
      isOpen
      title={t('timeTracking.rate.question', 'From which day?')}
      message={
        reach === 'from'
          ? t('timeTracking.rate.fromText', 'Days before it keep the rate that they had.')
          : t('timeTracking.rate.allText', 'For typing errors. Invoices that were written stay as they are.')
      }
      confirmText={t('ui.save', 'Save')}
      onConfirm={() => onAnswer(reach === 'from' ? from : null)}
      onCancel={onCancel}
    >
      <Segmented
        label={t('timeTracking.rate.question', 'From which day?')}
        value={reach}
        onChange={setReach}
        segments={[
          { value: 'from', label: t('timeTracking.rate.from', 'From one day on') },
          {
            value: 'all',
            label: heldSince
              ? t('timeTracking.rate.allSince', 'All days since {day}', { day: formatDate(heldSince) })
              : t('timeTracking.rate.all', 'All days'),
          },
        ]}
      />
      {reach === 'from' && (
        <DayField
          label={t('timeTracking.rate.firstDay', 'First day')}
          value={from}
          onChange={(day) => day && setFrom(day)}
        />
      )}
    </ConfirmDialog>
  )
}
