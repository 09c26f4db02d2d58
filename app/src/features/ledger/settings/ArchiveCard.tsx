/*
 * Builds one archive file for a chosen period and exports it, with progress and a way to cancel. A
 * run goes through build: it makes an AbortController, hands its signal to buildGobdArchive,
 * exports the result and then warns about files that were missing. The progress state doubles as
 * the switch between the two views: null shows the button that starts a run, a number shows the
 * bar and the cancel button.
 */
import { Archive } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { buildGobdArchive } from '@/core/ledger'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { Button, ProgressBar } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { exportFile, exportTopic } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import './ArchiveCard.css'

interface ArchiveCardProps {
  today: string
  /**
   * Undefined when the company keeps no double-entry books; the archive is then built without a
   * journal.
   */
  journalOf: ((period: { from: string; to: string }) => readonly JournalEntry[]) | undefined
}

/** Everything that a tax auditor may ask for, in one file. */
export function ArchiveCard({ today, journalOf }: ArchiveCardProps) {
  const { t, tPlural } = useTranslation()
  // The period starts as the whole calendar year before today: any day in 2025 gives the first of
  // January to the last of December 2024.
  const lastYear = Number(today.slice(0, 4)) - 1
  const [period, setPeriod] = useState({ from: `${lastYear}-01-01`, to: `${lastYear}-12-31` })
  const [progress, setProgress] = useState<number | null>(null)
  // A ref and not state, because the cancel button and the cleanup need the current controller and
  // a change of it has nothing to draw.
  const running = useRef<AbortController>(null)
  // Leaving the page aborts a run that is still going. With no run yet there is nothing to abort,
  // hence the "?.".
  useEffect(() => () => running.current?.abort(), [])
  const build = async () => {
    const controller = new AbortController()
    running.current = controller
    // Set before the first await, so the start button gives way to the bar at once and a second
    // click can't start another run.
    setProgress(0)
    try {
      const { signal } = controller
      const { blob, filename, missing } = await buildGobdArchive(period, {
        journal: journalOf?.(period),
        signal,
        onProgress: setProgress,
      })
      // The export comes before the warning, so missing files are only reported for an archive
      // that was handed over. They don't stop it from being made.
      await exportFile(blob, filename)
      if (missing.length) {
        showToast({
          type: 'warning',
          topic: exportTopic,
          persist: true,
          message: tPlural('ledger.archive.missing', missing.length, {
            one: '{count} file is not on this device. The archive names it.',
            other: '{count} files are not on this device. The archive names them.',
          }),
        })
      }
    } catch (error) {
      // Cancelling also ends up here as an error. It was wanted, so it is neither logged nor
      // shown.
      if (!controller.signal.aborted) {
        reportError({ message: 'The archive for auditors was not made', error, source: 'ArchiveCard' })
        showToast({
          type: 'error',
          code: 'FILE_NOT_SAVED',
          message: t('ledger.export.failed', 'The file was not made. Try again.'),
        })
      }
    } finally {
      // Runs after success, failure and cancelling alike; without it the bar would stay and no new
      // archive could be started.
      setProgress(null)
    }
  }
  return (
    <SettingsCard
      title={t('ledger.archive.title', 'Archive for tax auditors (GoBD)')}
      text={t(
        'ledger.archive.text',
        'All records of a period as tables, with their invoices and receipts and a checksum for each file.',
      )}
    >
      <FieldGrid>
        <DayField
          label={t('ledger.archive.from', 'From')}
          value={period.from}
          onChange={(from) => setPeriod({ ...period, from })}
        />
        <DayField
          label={t('ledger.archive.to', 'To')}
          value={period.to}
          onChange={(to) => setPeriod({ ...period, to })}
        />
      </FieldGrid>
      <div className="ledger-archive">
        {progress === null ? (
          <Button
            icon={Archive}
            disabledReason={
              period.from && period.to >= period.from
                ? undefined
                : t('ledger.archive.wrongPeriod', 'The last day is before the first.')
            }
            onClick={() => void build()}
          >
            {t('ledger.archive.build', 'Make archive')}
          </Button>
        ) : (
          <>
            <ProgressBar
              value={progress * 100}
              label={t('ledger.archive.title', 'Archive for tax auditors (GoBD)')}
            />
            <Button onClick={() => running.current?.abort()}>{t('ui.cancel', 'Cancel')}</Button>
          </>
        )}
      </div>
    </SettingsCard>
  )
}
