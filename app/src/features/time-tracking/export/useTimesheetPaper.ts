/*
 * Gathers everything that a timesheet's paper is made of into one data object, and feeds both the
 * preview and the finished file from it, so the two agree. Stored options, the saved signature and
 * the expenses linked to the given entries flow into it, and a change to one of them builds it
 * anew. The caller gets the options with a setter, the preview and a function that makes the file
 * on demand.
 */
import { useMemo, useState } from 'react'
import { ownPerson } from '@/core/companies'
import { useLoaded } from '@/core/records'
import { priceIn } from '@/data/billing'
import {
  buildTimesheetPdfBlob,
  type TimesheetData,
  type TimesheetOptions,
  type TimesheetPdf,
  usualOptions,
} from '@/data/pdf/timesheet'
import type { Agreement } from '@/data/records/customAgreements'
import { expenses } from '@/data/records/expenses'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, currencyOf } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { useUiContext } from '@/shared/contexts/appContexts'
import { usePaperPreview } from '@/shared/hooks/documents/usePaperPreview'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'

interface PaperInput {
  sheet: TimesheetProject
  agreement: Agreement | null
  entries: ComputedEntry[]
  isMonth: boolean
}

/** What the paper says, how it looks now, and the finished file. */
export function useTimesheetPaper({ sheet, agreement, entries, isMonth }: PaperInput) {
  const { locale } = useTranslation()
  const { savedSignature } = useUiContext()
  const allExpenses = useLoaded(expenses)
  const [chosen, setOptions] = usePersistedState<TimesheetOptions>('timesheetExport', usualOptions)
  const [isMaking, setIsMaking] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  // The usual options lie underneath, so an option that the stored choice lacks still has a value.
  const options = useMemo(() => ({ ...usualOptions, ...chosen }), [chosen])

  // Read on each render and passed on as a plain text, so the data below is rebuilt only when the
  // name itself changes.
  const employeeName = ownPerson().name
  const data = useMemo((): TimesheetData => {
    // Limits the expenses to those linked to an entry of the chosen period, so a week's paper does
    // not list the rest of the month.
    const ids = new Set(entries.map(({ id }) => id))
    return {
      sheet,
      agreement: agreement && {
        name: agreement.name,
        standardDailyHours: agreement.standardDailyHours,
        overtimeTiers: agreement.overtimeTiers,
      },
      entries,
      employeeName,
      // Weekly papers always have these columns.
      options: isMonth ? options : { ...options, showOvertime: true, showNight: true },
      signature: savedSignature,
      expenses: allExpenses
        .filter(({ deleted, linkedTimeEntryId }) => !deleted && ids.has(linkedTimeEntryId ?? ''))
        .map((expense) => ({
          date: expense.occurredAt ?? '',
          name: expense.vendor || expense.description || '',
          ...priceIn(currencyOf(sheet), expense),
        })),
    }
  }, [sheet, agreement, entries, employeeName, isMonth, options, savedSignature, allExpenses])

  // A period without entries gives null instead of data, so no empty paper is drawn.
  const preview = usePaperPreview('timesheet', data, locale, async () => (data.entries.length ? data : null))

  // Never rejects because of a failed build: the caller gets null and hasFailed is set. A new
  // attempt clears the earlier failure first.
  const make = async (): Promise<TimesheetPdf | null> => {
    setIsMaking(true)
    setHasFailed(false)
    try {
      return await buildTimesheetPdfBlob(data, { locale, isMonth })
    } catch {
      // The service has logged it.
      setHasFailed(true)
      return null
    } finally {
      // Runs after success and failure alike, otherwise the buttons would stay busy after an
      // error.
      setIsMaking(false)
    }
  }
  return {
    options,
    // Changes the stored choice, not the options of the current paper. The columns forced on for a
    // week are therefore never saved as a choice for the month.
    setOption: (key: keyof TimesheetOptions, value: boolean) =>
      setOptions((current) => ({ ...current, [key]: value })),
    pdfDocument: preview.pdfDocument,
    hasFailed: preview.hasFailed || hasFailed,
    make,
    isMaking,
  }
}
