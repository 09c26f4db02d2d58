import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { useState } from 'react'
import { editExpense } from '@/core/expenses'
import { queryClient, useMutation } from '@/core/query'
import { useReceiptsFor, useReceiptsOfWeek } from '@/core/time-tracking'
import { payOfDays } from '@/data/time-tracking'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import {
  hasWeekChanged,
  type ProjectTimesheet,
  type TimeCostSyncService,
} from '@/data/time-tracking/services/timeCostSyncService'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage, Notice, TextArea } from '@/shared/components'
import { RestoredNotice } from '@/shared/components/RestoredNotice'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { weekNumber } from '@/shared/utils/calendarDays'
import { isEqual } from '@/shared/utils/difference'
import { useFigures } from '../useFigures'
import { CoveredNotice, ReceiptsOfWeek } from './ReceiptsOfWeek'
import { ReviewDays } from './ReviewDays'
import './ReviewDialog.css'

interface ReviewDialogProps {
  /** The week as somebody began to read it. */
  week: ProjectTimesheet
  /** The week as it is by now. */
  latest: ProjectTimesheet
  onShow: (week: ProjectTimesheet) => void
  /** The name of whoever handed the week in. */
  name: string
  /** Tells their weeks apart where they have two jobs. */
  role: string | undefined
  queryKey: string[]
  onClose: () => void
}

/** One handed-in week, day by day: approve it, return it with a reason, or adjust what a day pays. */
export function ReviewDialog({ week, latest, name, role, queryKey, onShow, onClose }: ReviewDialogProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const offlineReason = useOfflineReason()
  const form = useDraft(
    {
      id: `${week.id}/${week.version}`,
      entries: week.entries,
      reason: week.rejection_reason ?? week.adjustment_note ?? '',
    },
    { name: 'weekReview', save: () => {} },
  )
  const { entries, reason } = form.values
  const { summary, status } = week
  const isApproved = status === 'approved'
  const isAdjusted = !isEqual(entries, week.entries)
  const earnings = roundMoney(entries.reduce((sum, day) => sum + day.earnings, 0))
  const close = () => {
    form.reset()
    onClose()
  }
  const review = useMutation({
    mutationFn: async (act: (service: TimeCostSyncService) => Promise<unknown>) => act(await loadTimeCosts()),
    invalidateQueries: [queryKey],
    onSuccess: close,
    onError: (error) => {
      if (hasWeekChanged(error)) queryClient.invalidateQueries(queryKey)
    },
  })
  const receipts = useReceiptsOfWeek(week)
  const covering = useReceiptsFor(week)
  const [paidBy, setPaidBy] = useState<readonly string[]>([])
  const approve = async (service: TimeCostSyncService) => {
    await service.updateTimesheetStatus(
      week,
      'approved',
      null,
      isAdjusted ? { entries, note: reason.trim() } : null,
    )
    for (const { id, coveredWeeks = [] } of receipts)
      if (paidBy.includes(id)) editExpense(id, { coveredWeeks: [...coveredWeeks, week.id] })
  }
  const isTakenBack = latest.status === 'withdrawn'
  const changed =
    latest.version === week.version
      ? undefined
      : isTakenBack
        ? t('timeTracking.review.takenBack', '{name} is changing this week, and hands it in again.', { name })
        : t('timeTracking.review.newVersion', 'This week has changed since you opened it.')
  const extras = roundMoney(earnings - payOfDays(entries))
  const { leave, question } = useAskBeforeLeaving({
    isChanged: form.isChanged,
    isBusy: review.isLoading,
    onClose: close,
  })
  return (
    <Dialog
      isOpen
      isDraft
      width={720}
      title={t('timeTracking.review.title', '{name}, week {number}', {
        name: [name, role].filter(Boolean).join(', '),
        number: weekNumber(dayNumber(week.week_start)),
      })}
      onClose={() => leave()}
      summary={`${hours(summary.netHours ?? 0)} h, ${money(earnings)} ${summary.currency ?? ''}`}
      actions={
        <>
          <Button
            busy={review.isLoading}
            disabledReason={
              offlineReason ??
              changed ??
              (reason.trim()
                ? undefined
                : t('timeTracking.review.needsReason', 'Say first what has to change'))
            }
            onClick={() =>
              review.mutate((service) => service.updateTimesheetStatus(week, 'rejected', reason.trim()))
            }
          >
            {t('timeTracking.review.return', 'Return')}
          </Button>
          {!isApproved && (
            <Button
              variant="primary"
              busy={review.isLoading}
              disabledReason={
                offlineReason ??
                changed ??
                (isAdjusted && !reason.trim()
                  ? t('timeTracking.review.needsWhy', 'Say first why you changed the pay')
                  : undefined)
              }
              onClick={() => review.mutate(approve)}
            >
              {t('timeTracking.review.approve', 'Approve')}
            </Button>
          )}
        </>
      }
    >
      {changed && (
        <Notice
          tone="warning"
          title={changed}
          actions={
            !isTakenBack && (
              <Button onClick={() => onShow(latest)}>
                {t('timeTracking.review.show', 'Show new figures')}
              </Button>
            )
          }
        />
      )}
      <RestoredNotice form={form} />
      <InlineErrorMessage
        message={
          review.isError && !changed
            ? t(
                'timeTracking.review.failed',
                'Your answer was not sent. Check your connection, and try again.',
              )
            : ''
        }
      />
      <ReviewDays
        entries={entries}
        original={week.original_entries}
        onChange={isApproved ? undefined : (next) => form.set({ entries: next })}
      />
      {extras !== 0 && (
        <p className="review-extras">
          <span className="grow">{t('timeTracking.review.extrasOfWeek', 'Per diem, kilometers, gear')}</span>
          {money(extras)}
        </p>
      )}
      <CoveredNotice receipts={covering} />
      {!isApproved && <ReceiptsOfWeek receipts={receipts} chosen={paidBy} onChange={setPaidBy} />}
      <TextArea
        label={t('timeTracking.review.reason', 'What has to change, or was adjusted')}
        rows={2}
        {...form.field('reason')}
      />
      {question}
    </Dialog>
  )
}
