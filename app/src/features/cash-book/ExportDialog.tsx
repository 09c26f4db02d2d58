/*
 * Exports the cash sheet of a register as a PDF for a chosen span of days, and closes the book up
 * to the last of them if that day is past. The two dates drive everything: from them follow which
 * open entries would be locked and which notice is shown before the user agrees. Saving makes the
 * PDF first and calls closePeriod only if one was made, so an export that fails or is given up
 * leaves the book as it was.
 */
import { useState } from 'react'
import { closePeriod, closingOfTill } from '@/core/cashbook'
import { useRecords } from '@/core/records'
import { type CashPeriod, findLate } from '@/data/cashbook'
import { type CashBookEntry, isCashEntryLocked } from '@/data/records/cashBookEntries'
import { cashCounts } from '@/data/records/cashCounts'
import type { CashRegister } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { FormDialog, Notice } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import type { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { useKassenbuchToastMessages } from './cashWords'
import { exportKassenblattPdf } from './kassenbuchExportService'
import { LateNotice } from './LateNotice'

interface ExportDialogProps {
  register: CashRegister
  entries: readonly CashBookEntry[]
  period: CashPeriod
  exportPdf: ReturnType<typeof useDocumentExport>['exportPdf']
  onClose: () => void
}

/** The Kassenblatt of a period. One that is over is locked with it: what was handed out must not change. */
export function ExportDialog({ register, entries, period, exportPdf, onClose }: ExportDialogProps) {
  const { t, tPlural } = useTranslation()
  const today = useToday()
  const counts = useRecords(cashCounts)
  // An empty bound falls back as well as a missing one. With an empty period on 2025-03-14 the
  // dialog opens with 2025-03-01 to 2025-03-14, which is not over yet and so locks nothing.
  const [from, setFrom] = useState(period.from || `${today.slice(0, 7)}-01`)
  const [to, setTo] = useState(period.to || today)
  const { onError } = useKassenbuchToastMessages(showToast, t)
  // Today itself is not over, as more cash may move before it ends. On 2025-03-14 a sheet up to
  // 2025-03-13 is over.
  const isOver = to !== '' && to < today
  // The sheet begins with what was in the till before: that must not change either.
  const open = entries.filter(
    (entry) => entry.registerId === register.id && entry.entryDate <= to && !isCashEntryLocked(entry),
  )
  // Exported as they are, they would change a sheet that somebody has already.
  const late = findLate(register, open)
  // How many entries the export will lock, which is none while the period still runs, however many
  // are open.
  const locks = isOver ? open.length : 0
  // True only if the closing moves forward. For a till that was never closed the empty text is
  // smaller than any day, so the first closing counts too.
  const closes = isOver && to > (closingOfTill(register.id)?.day ?? '')
  const save = async () => {
    // The empty checks are needed beside the comparison, since an empty first day would pass as
    // earlier than any other.
    if (!from || !to || from > to) return false
    try {
      // The same entries that the notice counted, including open ones from before the first day of
      // the sheet.
      const ids = new Set(open.map(({ id }) => id))
      const at = new Date().toISOString()
      // The sheet shows these entries as locked already, though the lock is set only after it is
      // made. They are copies, so the stored entries stay open if the export comes to nothing.
      const shown = locks
        ? entries.map((entry) => (ids.has(entry.id) ? { ...entry, immutableSince: at } : entry))
        : entries
      const { isMade } = await exportKassenblattPdf({ register, entries: shown, counts, from, to, exportPdf })
      // The book is closed only once its paper was handed out.
      if (isMade && isOver) closePeriod(register.id, [...ids], to)
      return isMade
    } catch (error) {
      onError(error)
      return false
    }
  }
  return (
    <FormDialog
      form={{ isChanged: false, submit: save }}
      title={t('kassenbuch.export.pdf', 'Export cash sheet')}
      action={t('kassenbuch.export.action', 'Export PDF')}
      onClose={onClose}
    >
      <FieldGrid>
        <DayField label={t('invoices.filter.from', 'From')} value={from} onChange={setFrom} />
        <DayField
          label={t('invoices.filter.to', 'To')}
          value={to}
          error={from > to && t('kassenbuch.export.wrongWay', 'This is before the first day.')}
          onChange={setTo}
        />
      </FieldGrid>
      {late.length > 0 && <LateNotice late={late} />}
      {locks > 0 && (
        <Notice tone="warning">
          {tPlural('kassenbuch.export.locks', locks, {
            one: 'This period is over. {count} open entry up to its last day is locked with it.',
            other: 'This period is over. {count} open entries up to its last day are locked with it.',
          })}
        </Notice>
      )}
      {closes && !locks && (
        <Notice>
          {t('kassenbuch.export.closes', 'This period is over, and takes no more entries after that.')}
        </Notice>
      )}
    </FormDialog>
  )
}
