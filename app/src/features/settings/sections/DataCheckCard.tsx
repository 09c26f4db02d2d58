import { FileDown, ListChecks, Wrench } from 'lucide-react'
import { useMemo, useState } from 'react'
import type { IntegrityReport } from '@/data/integrity'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { useDeviceContext, useStorageActionsContext } from '@/shared/contexts/appContexts'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import { showToast } from '@/shared/services/showToast'

export function DataCheckCard() {
  const { t } = useTranslation()
  const { downloadDiagnostics } = useStorageActionsContext()
  const { isRunning, run } = useLongTask('settings.diagnostics')
  return (
    <SettingsCard id="data-check" title={t('settings.check.title', 'Check your data')}>
      <CheckRow />
      <SettingsActionRow
        title={t('settings.check.diagnostics', 'File for support')}
        description={t(
          'settings.check.diagnosticsText',
          'Holds all your data and what is wrong with it. Give it only to people you trust.',
        )}
        icon={FileDown}
        actionLabel={t('settings.check.diagnosticsAction', 'Save file')}
        isLoading={isRunning}
        onClick={() =>
          void run(downloadDiagnostics, t('settings.check.notSaved', 'The file was not saved. Try again.'))
        }
      />
    </SettingsCard>
  )
}

function CheckRow() {
  const { t, tPlural } = useTranslation()
  const { onDataVerify, onDataCleanup } = useStorageActionsContext()
  const { stockDeviceLibrary } = useDeviceContext()
  // Without the catalogue every link to one of its devices would look broken.
  const options = useMemo(
    () => ({ stockDeviceIds: new Set(stockDeviceLibrary.map(({ id }) => id)) }),
    [stockDeviceLibrary],
  )
  const { isRunning, run } = useLongTask('settings.checkData')
  const [report, setReport] = useState<IntegrityReport | null>(null)

  const check = async () => {
    const failure = t('settings.check.failed', 'The check stopped. Save a file for support.')
    const next = await run(() => onDataVerify(options), failure)
    if (next) setReport(next)
  }
  const repair = async () => {
    const failure = t('settings.check.notRepaired', 'Nothing was repaired. Save a file for support.')
    const result = await run(async () => {
      const repaired = await onDataCleanup({ ...options, repairReferences: true })
      if (!repaired.success) throw new Error(repaired.error)
      return repaired
    }, failure)
    if (!result) return
    showToast({
      type: 'success',
      message: tPlural('settings.check.repaired', result.repairsMade, {
        one: '{count} thing repaired',
        other: '{count} things repaired',
      }),
    })
    await check()
  }
  return (
    <>
      <SettingsActionRow
        title={t('settings.check.look', 'Look for damage')}
        description={t('settings.check.lookText', 'Such as links that lead nowhere. Changes nothing.')}
        icon={ListChecks}
        actionLabel={t('settings.check.action', 'Check')}
        isLoading={isRunning}
        loadingLabel={t('settings.check.running', 'Checking…')}
        onClick={() => void check()}
      />
      {report?.valid && (
        <Notice tone="success" onClose={() => setReport(null)}>
          {t('settings.check.fine', 'All in order.')}
        </Notice>
      )}
      {report && !report.valid && (
        <Notice
          tone="warning"
          title={tPlural('settings.check.found', report.repairCount, {
            one: '{count} thing to repair',
            other: '{count} things to repair',
          })}
          actions={
            <Button icon={Wrench} variant="primary" busy={isRunning} onClick={() => void repair()}>
              {t('settings.check.repair', 'Repair')}
            </Button>
          }
        >
          <Findings report={report} />
        </Notice>
      )}
    </>
  )
}

const areas: Record<keyof IntegrityReport['details'], string> = {
  structure: 'Missing parts of the data',
  ids: 'Missing or doubled ids',
  references: 'Links that lead nowhere',
  content: 'Wrong contents of gear lists',
  maintenance: 'Maintenance entries',
}

function Findings({ report }: { report: IntegrityReport }) {
  const { t } = useTranslation()
  const found = Object.entries(areas).flatMap(([area, name]) => {
    const { issues } = report.details[area as keyof typeof areas]
    return issues.length ? [{ area, name, issues }] : []
  })
  return (
    <>
      <p>{t('settings.check.safe', 'No record is removed.')}</p>
      {found.map(({ area, name, issues }) => (
        <details key={area}>
          <summary>
            {t(`settings.check.areas.${area}`, name)} ({issues.length})
          </summary>
          {/* Written for support, in its language. */}
          <ul lang="en">
            {issues.map((issue, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same can be wrong twice, and the list never changes
              <li key={index}>{issue}</li>
            ))}
          </ul>
        </details>
      ))}
    </>
  )
}
