import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { useState } from 'react'
import { useMutation } from '@/core/query'
import { dayTypeName } from '@/data/time-tracking'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet, TimeCostSyncService } from '@/data/time-tracking/services/timeCostSyncService'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage, TextArea } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { weekNumber } from '@/shared/utils/calendarDays'
import { useFigures } from '../useFigures'
import './ReviewDialog.css'

interface ReviewDialogProps {
  week: ProjectTimesheet
  /** Of whoever handed it in. */
  name: string
  queryKey: string[]
  onClose: () => void
}

/** One handed-in week, day by day: approve it, return it with a reason, or adjust what a day pays. */
export function ReviewDialog({ week, name, queryKey, onClose }: ReviewDialogProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const offlineReason = useOfflineReason()
  const [entries, setEntries] = useState(week.entries)
  const [reason, setReason] = useState(week.rejection_reason ?? week.adjustment_note ?? '')
  const { summary, status } = week
  const isApproved = status === 'approved'
  const isAdjusted = entries !== week.entries
  const earnings = roundMoney(entries.reduce((sum, day) => sum + day.earnings, 0))
  const review = useMutation({
    mutationFn: async (act: (service: TimeCostSyncService) => Promise<unknown>) => act(await loadTimeCosts()),
    invalidateQueries: [queryKey],
    onSuccess: onClose,
  })
  /** What was adjusted counts from the approval on. */
  const approve = async (service: TimeCostSyncService) => {
    if (isAdjusted)
      await service.adjustTimesheet(week.id, { summary: { ...summary, earnings }, entries, note: reason })
    await service.updateTimesheetStatus(week.id, 'approved')
  }
  const originalOf = (date: string) => week.original_entries?.find((day) => day.date === date)?.earnings
  return (
    <Dialog
      isOpen
      width={720}
      title={t('timeTracking.review.title', '{name}, week {number}', {
        name,
        number: weekNumber(dayNumber(week.week_start)),
      })}
      onClose={onClose}
      summary={`${hours(summary.netHours ?? 0)} h, ${money(earnings)} ${summary.currency ?? ''}`}
      actions={
        <>
          <Button
            busy={review.isLoading}
            disabledReason={
              offlineReason ??
              (reason.trim()
                ? undefined
                : t('timeTracking.review.needsReason', 'Say first what has to change'))
            }
            onClick={() =>
              review.mutate((service) => service.updateTimesheetStatus(week.id, 'rejected', reason.trim()))
            }
          >
            {t('timeTracking.review.return', 'Return')}
          </Button>
          {!isApproved && (
            <Button
              variant="primary"
              busy={review.isLoading}
              disabledReason={offlineReason}
              onClick={() => review.mutate(approve)}
            >
              {t('timeTracking.review.approve', 'Approve')}
            </Button>
          )}
        </>
      }
    >
      <InlineErrorMessage
        message={
          review.isError
            ? t(
                'timeTracking.review.failed',
                'Your answer was not sent. Check your connection, and try again.',
              )
            : ''
        }
      />
      <table className="ui-table review-days">
        <tbody>
          {entries.map((day, index) => (
            <tr key={day.date}>
              <th scope="row">
                {formats.weekday(dayNumber(day.date))} {formats.dayAndMonth(dayNumber(day.date))}
              </th>
              <td className="desk">{dayTypeName(t, day.dayType)}</td>
              <td>{day.callTime && `${day.callTime} – ${day.wrapTime}`}</td>
              <td className="number">{day.netHours > 0 && `${hours(day.netHours)} h`}</td>
              <td className="number">
                {isApproved ? (
                  money(day.earnings)
                ) : (
                  <AmountField
                    aria-label={t('timeTracking.review.payOf', 'Pay of {day}', {
                      day: formats.date(dayNumber(day.date)),
                    })}
                    value={day.earnings}
                    onChange={(amount) => setEntries(entries.with(index, { ...day, earnings: amount ?? 0 }))}
                  />
                )}
                {originalOf(day.date) !== undefined && originalOf(day.date) !== day.earnings && (
                  <small className="muted">
                    {t('timeTracking.review.was', 'was {amount}', {
                      amount: money(originalOf(day.date) ?? 0),
                    })}
                  </small>
                )}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
      <TextArea
        label={t('timeTracking.review.reason', 'What has to change, or was adjusted')}
        rows={2}
        value={reason}
        onChange={setReason}
      />
    </Dialog>
  )
}
