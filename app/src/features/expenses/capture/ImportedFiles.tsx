/*
 * Lists the files that were taken in together, each with a tick, and carries out the choice when
 * somebody is done. A tick goes to the importedFiles store by way of chooseImportedFile and comes
 * back as a new isWanted in the rows, so nothing is held here. The next step of the page hands the
 * rows as they stand to finishImport, offers to undo what that deleted, and opens the first draft
 * that was kept.
 */
import { ListChecks } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useStore } from 'zustand'
import { offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { ButtonLink, Checkbox } from '@/shared/components'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { chooseImportedFile } from './importedFiles'
import { readings } from './readings'
import { useFailureText } from './useFailureText'
import { finishImport, type ImportedRow } from './useImportedFiles'
import './ImportedFiles.css'

const address = '/accounting/expenses'

/** What came together, with a tick for each that is wanted. Doubles are marked, and have none. */
export function ImportedFiles({ rows }: { rows: readonly ImportedRow[] }) {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const wanted = rows.filter(({ isWanted }) => isWanted).length
  const finish = async () => {
    const { ids, removed } = await finishImport(rows)
    if (removed.length) {
      offerUndo(
        tPlural('expenses.bulk.deleted', removed.length, {
          one: '{count} expense deleted',
          other: '{count} expenses deleted',
        }),
        removed,
      )
    }
    // With the ids a, b and c this opens a and passes the queue b, c and the count 3 as router
    // state. With none it goes back to the list, without state.
    const [first, ...queue] = ids
    void navigate(first ? `${address}/${first}` : address, { state: first && { queue, count: ids.length } })
  }
  // The step stays when nothing is ticked: finishImport then deletes the drafts of all rows and
  // empties the list.
  usePageExport({
    next: {
      label: wanted
        ? tPlural('expenses.import.check', wanted, {
            one: 'Check {count} draft',
            other: 'Check {count} drafts',
          })
        : t('expenses.import.none', 'Take none of them'),
      icon: ListChecks,
      run: finish,
    },
  })
  return (
    <ul className="ui-card imported-files" aria-label={t('expenses.import.title', 'Imported receipts')}>
      {rows.map((row) => (
        <Row key={row.file.id} row={row} />
      ))}
    </ul>
  )
}

function Row({ row: { file, expense, double, isWanted } }: { row: ImportedRow }) {
  const { t, locale } = useTranslation()
  const failureText = useFailureText()
  // The selector answers a boolean, so this subscription doesn't render the row again for news of
  // other receipts.
  const isReading = useStore(readings, (all) => !!all[expense?.id ?? '']?.isRunning)
  const { vendor, occurredAt, amountOriginal, currencyOriginal } = expense ?? {}
  // A file can be a double with nothing to link to: duplicateOf holds an id, and double is
  // undefined where no loaded expense has it.
  const isDouble = double !== undefined || 'duplicateOf' in file
  // The order counts: a failure hides the rest, and a draft that is still being read says so
  // before it is called a double. Otherwise the date stands here, with the file name after it if
  // the vendor has taken its place in the headline.
  const detail =
    'failure' in file
      ? failureText(file.name, file.failure)
      : isReading
        ? t('expenses.import.reading', 'Reading…')
        : isDouble
          ? double?.vendor
            ? t('expenses.import.double', 'Is here already: {vendor}, {date}', {
                vendor: double.vendor,
                date: formatDate(double.occurredAt),
              })
            : t('expenses.import.sameFile', 'The same file is here already')
          : [formatDate(occurredAt), vendor && file.name].filter(Boolean).join(' · ')
  // React writes false into a data attribute as text, which a selector for the bare attribute
  // would match; undefined leaves it out.
  return (
    <li data-doubtful={isDouble || 'failure' in file || undefined}>
      <Checkbox
        checked={isWanted}
        disabled={'failure' in file}
        onChange={(checked) => chooseImportedFile(file.id, checked)}
      >
        <span className="text">
          <b className="clip">{vendor || file.name}</b>
          <small className="muted">{detail}</small>
        </span>
        {amountOriginal !== undefined && (
          <b>
            {formatSum(amountOriginal, locale)} {currencyUnit(currencyOriginal)}
          </b>
        )}
      </Checkbox>
      {double && (
        <ButtonLink size="sm" variant="quiet" to={`${address}/${double.id}`}>
          {t('expenses.double.show', 'Show it')}
        </ButtonLink>
      )}
    </li>
  )
}
