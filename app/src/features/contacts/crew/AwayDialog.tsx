import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Dialog, InlineErrorMessage, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { formatDateSpan } from '@/shared/utils/dates'
import './AwayDialog.css'

export interface AwayRange {
  id: string
  start: string
  end: string
  reason?: string
}

interface AwayDialogProps {
  title: string
  description: string
  ranges: readonly AwayRange[]
  /** Answers false when the days were not saved. */
  onAdd: (range: Omit<AwayRange, 'id'>) => Promise<boolean> | boolean
  onRemove: (id: string) => Promise<boolean> | boolean
  onClose: () => void
}

/** When somebody can't work: the user's own days, or notes about others. */
export function AwayDialog({ title, description, ranges, onAdd, onRemove, onClose }: AwayDialogProps) {
  const { t } = useTranslation()
  const [start, setStart] = useState('')
  const [end, setEnd] = useState('')
  const [reason, setReason] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const run = async (work: Promise<boolean> | boolean) => {
    setIsBusy(true)
    const works = await work
    setIsBusy(false)
    setHasFailed(!works)
    return works
  }
  const add = async () => {
    if (!start) return
    const isTurned = end < start
    if (!(await run(onAdd({ start, end: isTurned ? start : end, reason: reason.trim() })))) return
    setStart('')
    setEnd('')
    setReason('')
  }
  const { leave, question } = useAskBeforeLeaving({
    isChanged: Boolean(start || end || reason.trim()),
    onClose,
  })
  return (
    <Dialog
      isOpen
      isDraft
      title={title}
      description={description}
      onClose={() => leave()}
      onSubmit={() => void add()}
      actions={
        <Button variant="primary" onClick={() => leave()}>
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <ul className="away-ranges">
        {ranges.map((range) => (
          <li key={range.id}>
            <b>{formatDateSpan(range.start, range.end)}</b>
            <span className="secondary grow wrap-anywhere">{range.reason}</span>
            <DeleteButton
              label={t('contacts.away.remove', 'Remove {days}', {
                days: formatDateSpan(range.start, range.end),
              })}
              onDelete={() => void run(onRemove(range.id))}
            />
          </li>
        ))}
      </ul>
      <div className="away-new">
        <DayField label={t('contacts.away.from', 'Away from')} value={start} onChange={setStart} />
        <DayField label={t('contacts.away.to', 'Until')} value={end} min={start} onChange={setEnd} />
        <TextField
          label={t('contacts.away.reason', 'Reason')}
          value={reason}
          onChange={setReason}
          maxLength={500}
          autoComplete="off"
        />
        <Button type="submit" icon={Plus} busy={isBusy} disabled={!start}>
          {t('contacts.away.add', 'Add')}
        </Button>
      </div>
      <InlineErrorMessage
        message={
          hasFailed &&
          t('contacts.away.failed', 'That was not saved: the server cannot be reached, or cloud sync is off.')
        }
      />
      {question}
    </Dialog>
  )
}
