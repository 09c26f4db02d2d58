import { useState } from 'react'
import { findProject, undo, updateProject } from '@/core/projects'
import {
  type GroupedImport,
  groupImportedRows,
  type ImportedGearItem,
  readGearTable,
  rowToGearItem,
} from '@/data/import'
import { useTranslation } from '@/i18n'
import { Button, Dialog, FileUploader, Notice } from '@/shared/components'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { categoryDisplayName } from '@/shared/utils/project/categoryNames'
import { useNewRows } from '../../hooks/gear-list/useNewRows'
import { useExportSources } from '../../hooks/workspace/useExportSources'
import { knownProviders, withImportedGear, withNamedProviders } from '../../utils'

const shownAtOnce = 100

interface Preview extends GroupedImport {
  fileName: string
  isCut: boolean
}

/** Shows what a table holds, and puts it on the project's gear list. */
export default function ImportTableDialog({
  projectId,
  onClose,
}: {
  projectId: string
  onClose: () => void
}) {
  const { t, tPlural } = useTranslation()
  const { fromText } = useNewRows()
  const { providerNames } = useExportSources()
  const [preview, setPreview] = useState<Preview | 'unreadable' | null>(null)
  const result = preview === 'unreadable' ? null : preview
  const groups = result
    ? [...result.itemsByCategory, ['', result.unassigned] as const].filter(([, items]) => items.length)
    : []
  const count = groups.reduce((sum, [, items]) => sum + items.length, 0)

  const read = async ([file]: File[]) => {
    if (!file) return
    try {
      const { rows, isCut } = readGearTable(await readTextFile(file))
      const providers = knownProviders({ ...providerNames, project: findProject(projectId), t })
      const grouped = groupImportedRows(rows, (row) => {
        const item = rowToGearItem(row)
        return item && withNamedProviders(item, row.status, providers)
      })
      setPreview({ ...grouped, fileName: file.name, isCut })
    } catch (error) {
      reportError({ message: 'A table could not be read', error, source: 'ImportTableDialog.read' })
      setPreview('unreadable')
    }
  }
  const makeItem = ({ name, quantity, details, providerAssignments }: ImportedGearItem) => {
    const known = fromText(name, { quantity })
    return { ...known, name, details: details || known.details, providerAssignments }
  }
  const add = () => {
    if (!result) return
    const showCategory = (name: string) => categoryDisplayName(t, name)
    const after = updateProject(
      projectId,
      (project) => withImportedGear(project, result, { showCategory, makeItem }),
      { actionDescription: t('workspace.import.title', 'Import table') },
    )
    showToast({
      type: 'success',
      message: tPlural('workspace.import.done', count, {
        one: '{count} item added to the gear list',
        other: '{count} items added to the gear list',
      }),
      action: {
        label: t('actions.undo', 'Undo'),
        onClick: () => {
          if (findProject(projectId) === after) undo()
        },
      },
    })
    onClose()
  }

  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={560}
      title={t('workspace.import.title', 'Import table')}
      description={t(
        'workspace.import.text',
        'A CSV file from a spreadsheet. Columns such as name, quantity, details, status and category are found by their headings, in English or German.',
      )}
      summary={result?.fileName}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" disabled={!count} onClick={add}>
            {count
              ? tPlural('workspace.import.add', count, {
                  one: 'Add {count} item',
                  other: 'Add {count} items',
                })
              : t('workspace.import.addNone', 'Add')}
          </Button>
        </>
      }
    >
      <FileUploader
        accept=".csv,.tsv,.txt,text/csv,text/plain"
        hint={t('workspace.import.hint', 'Save the table as CSV in your spreadsheet first.')}
        onFiles={(files) => void read(files)}
      />
      {preview === 'unreadable' && (
        <Notice tone="error">
          {t('workspace.import.unreadable', 'This file can’t be read. Choose another one.')}
        </Notice>
      )}
      {result && (
        <div className="table-preview" role="status">
          {!count && (
            <Notice tone="warning">
              {t('workspace.import.empty', 'No gear found. Each item needs a name in its own column.')}
            </Notice>
          )}
          {result.isCut && (
            <Notice tone="warning">
              {t(
                'workspace.import.cut',
                'The file is very long: only its first 5,000 rows are read. Import the rest from a second file.',
              )}
            </Notice>
          )}
          {count > 0 && result.skippedCount > 0 && (
            <p className="secondary">
              {tPlural('workspace.import.skipped', result.skippedCount, {
                one: '{count} row without a name is left out.',
                other: '{count} rows without a name are left out.',
              })}
            </p>
          )}
          <PreviewList groups={groups} />
        </div>
      )}
    </Dialog>
  )
}

function PreviewList({ groups }: { groups: readonly (readonly [string, readonly ImportedGearItem[]])[] }) {
  const { t } = useTranslation()
  let left = shownAtOnce
  return groups.map(([category, items]) => {
    const shown = items.slice(0, left)
    left -= shown.length
    return (
      <section key={category}>
        <h3>
          {category || t('workspace.import.unassigned', 'Sorted by name')}{' '}
          <span className="muted">{items.length}</span>
        </h3>
        <ul>
          {shown.map((item) => (
            <li key={item.providerAssignments[0]?.id}>
              <b>{item.quantity}×</b>
              <span>{item.name}</span>
              <span className="muted clip">{item.details}</span>
            </li>
          ))}
        </ul>
        {shown.length < items.length && (
          <p className="muted">
            {t('workspace.import.more', 'and {count} more', { count: items.length - shown.length })}
          </p>
        )}
      </section>
    )
  })
}
