import { useMemo, useState } from 'react'
import { updateProject, useProject } from '@/core/projects'
import {
  type CsvRow,
  type GearTable,
  groupImportedRows,
  type ImportedGearItem,
  readGearTable,
  rowToGearItem,
} from '@/data/import'
import { categoryDisplayName, knownProviders, withImportedGear, withNamedProviders } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { useExportSources } from '../export/useExportSources'

/** Beside the names of providers: rows that nobody supplies yet, and the user's own gear. */
export const nobody = '-'
export const ownGear = 'owned'

const nameKey = (name: string) => name.trim().toLowerCase()

/** A table from a file, what of it goes onto the project's gear list, and the way there. */
export function useTableImport(projectId: string) {
  const { t, tPlural } = useTranslation()
  const { fromText } = useNewRows()
  const { providerNames } = useExportSources()
  const project = useProject(projectId)
  const [table, setTable] = useState<(GearTable & { fileName: string }) | null>(null)
  const [isUnreadable, setIsUnreadable] = useState(false)
  /** Who supplies the rows that name nobody. */
  const [supplier, setSupplier] = useState(nobody)
  const providers = useMemo(
    () => knownProviders({ ...providerNames, project, t }),
    [providerNames, project, t],
  )

  const result = useMemo(() => {
    const toItem = (row: CsvRow) => {
      const item = rowToGearItem(row)
      if (item && !row.status && supplier === nobody) return { ...item, providerAssignments: [] }
      return item && withNamedProviders(item, row.status || supplier, providers)
    }
    return table && groupImportedRows(table.rows, toItem)
  }, [table, supplier, providers])
  const groups = result
    ? [...result.itemsByCategory, ['', result.unassigned] as const].filter(([, items]) => items.length)
    : []
  const items = groups.flatMap(([, list]) => list)
  const present = useMemo(
    () => new Set(project?.categories.flatMap((category) => category.items.map(({ name }) => nameKey(name)))),
    [project],
  )

  const read = async (file: File) => {
    try {
      const text = await readTextFile(file)
      const next = readGearTable(text)
      setTable({ ...next, fileName: file.name })
      // A table that names providers leaves them out on purpose; the offer of a rental house bears its name.
      const isNamed = next.rows.some(({ status }) => status)
      const heading = `${file.name} ${text}`.toLowerCase()
      const house = providers.find(
        ({ name, assignment }) => assignment.type === 'rental' && heading.includes(name.toLowerCase()),
      )
      setSupplier((!isNamed && house?.name) || nobody)
      setIsUnreadable(false)
    } catch (error) {
      reportError({ message: 'A table could not be read', error, source: 'useTableImport.read' })
      setTable(null)
      setIsUnreadable(true)
    }
  }

  const makeItem = ({ name, quantity, details, providerAssignments }: ImportedGearItem) => {
    const known = fromText(name, { quantity })
    return {
      ...known,
      name,
      details: details || known.details,
      ...(providerAssignments.length && { providerAssignments }),
    }
  }
  const add = () => {
    if (!result) return
    const showCategory = (name: string) => categoryDisplayName(t, name)
    updateProject(projectId, (current) => withImportedGear(current, result, { showCategory, makeItem }), {
      actionDescription: t('workspace.import.title', 'Import table'),
    })
    showToast({
      type: 'success',
      message: tPlural('workspace.import.done', items.length, {
        one: '{count} item added to the gear list',
        other: '{count} items added to the gear list',
      }),
      action: undoLast(t, projectId),
    })
  }

  return {
    table,
    isUnreadable,
    read,
    groups,
    count: items.length,
    skippedCount: result?.skippedCount ?? 0,
    /** Items whose names are on the list already. */
    knownCount: items.filter(({ name }) => present.has(nameKey(name))).length,
    supplier,
    setSupplier,
    suppliers: providers.map(({ name }) => name),
    /** Whether the table leaves open who supplies some rows. */
    isSupplierOpen: !!table?.rows.some((row) => row.name && !row.status),
    add,
  }
}
