import { groupBy } from '@common/groupBy'
import { useState } from 'react'
import { attachPapers, findPaperMatches } from '@/core/accounting-import'
import type { PaperMatch } from '@/data/accounting/import'
import { useTranslation } from '@/i18n'
import { Button, FileUploader, Notice, ProgressBar } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { SettingsCard } from '@/shared/components/SettingsCard'
import './StepButtons.css'

interface Found {
  matches: PaperMatch<File>[]
  withoutPaper: number
}
const isRefused = (match: PaperMatch<File>) => 'refused' in match

/** Gives imported invoices and receipts their PDFs, once somebody has seen which would get one. */
export function PapersCard() {
  const { t, tPlural } = useTranslation()
  const [found, setFound] = useState<Found | null>(null)
  const [done, setDone] = useState<number | null>(null)
  const [result, setResult] = useState<{ count: number; failed: string[] } | null>(null)
  const fitting = found?.matches.filter((match) => 'target' in match) ?? []
  const reasons = {
    'unreadable-name': t('accountingImport.papers.unreadable', 'No number in the file’s name'),
    'not-imported': t('accountingImport.papers.notImported', 'Document isn’t here'),
    ambiguous: t('accountingImport.papers.ambiguous', 'Fits several documents'),
    'has-paper': t('accountingImport.papers.hasPaper', 'Document has its PDF already'),
  }
  const refused = groupBy(found?.matches.filter(isRefused) ?? [], (match) =>
    'refused' in match ? match.refused : 'ambiguous',
  )
  const take = async (files: readonly File[]) => {
    setResult(null)
    setFound(await findPaperMatches(files))
  }
  const attach = async () => {
    setDone(0)
    const failed = await attachPapers(fitting, { onProgress: setDone })
    setResult({ count: fitting.length - failed.length, failed })
    setDone(null)
    setFound(null)
  }
  return (
    <SettingsCard
      title={t('accountingImport.papers.title', 'PDFs of the documents')}
      text={t(
        'accountingImport.papers.text',
        'Choose the PDFs of the export. Each finds its document by the number in its name.',
      )}
    >
      {done === null ? (
        <FileUploader
          multiple
          accept=".pdf,application/pdf"
          label={t('accountingImport.papers.drop', 'Drop the PDFs here')}
          onFiles={(files) => void take(files)}
        />
      ) : (
        <ProgressBar
          value={fitting.length ? done / fitting.length : 1}
          label={t('accountingImport.papers.saving', 'Attaching PDFs …')}
        />
      )}
      {found && done === null && (
        <>
          <p>
            {tPlural('accountingImport.papers.fitting', fitting.length, {
              one: '{count} PDF finds its document.',
              other: '{count} PDFs find their documents.',
            })}{' '}
            {found.withoutPaper > 0 &&
              tPlural('accountingImport.papers.missing', found.withoutPaper, {
                one: '{count} document stays without one.',
                other: '{count} documents stay without one.',
              })}
          </p>
          {[...refused].map(([reason, some]) => (
            <Fold key={reason} title={`${reasons[reason]} (${some.length})`}>
              <p className="secondary">{some.map(({ file }) => file.name).join(', ')}</p>
            </Fold>
          ))}
          <div className="line import-buttons">
            <Button variant="primary" disabled={!fitting.length} onClick={() => void attach()}>
              {t('accountingImport.papers.attach', 'Attach')}
            </Button>
          </div>
        </>
      )}
      {result && (
        <Notice tone={result.failed.length ? 'warning' : 'success'}>
          {tPlural('accountingImport.papers.done', result.count, {
            one: '{count} PDF attached',
            other: '{count} PDFs attached',
          })}
          {result.failed.length > 0 &&
            `. ${t('accountingImport.papers.failed', 'These failed: {names}', { names: result.failed.join(', ') })}`}
        </Notice>
      )}
    </SettingsCard>
  )
}
