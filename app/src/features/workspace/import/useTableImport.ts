import { useMemo, useState } from 'react'
import { hasChanged, updateProject, useProject } from '@/core/projects'
import { addRentalHouse, deleteRentalHouse, findHouseUses } from '@/core/rental-houses'
import { getAppState } from '@/core/state'
import {
  type CsvRow,
  type GearTable,
  groupImportedRows,
  hasWholeQuantity,
  type ImportedGearItem,
  parseGearListCsv,
  rowToGearItem,
  supplierTextOf,
} from '@/data/import'
import {
  categoryDisplayName,
  type KnownProvider,
  knownProviders,
  unknownProviders,
  withGearOnCard,
  withImportedGear,
  withNamedProviders,
} from '@/data/projects'
import { orderHouses } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { undoLast } from '@/shared/hooks/projects/undoLast'
import { useNewRows, useRowOwner } from '@/shared/hooks/projects/useNewRows'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { nameKey } from '@/shared/utils/shape'
import type { Project } from '@/types'
import { useExportSources } from '../export/useExportSources'

/** Beside the names of providers: rows that nobody supplies yet, and the user's own gear. */
export const nobody = '-'
export const ownGear = 'owned'

const asHouse = (id: string, name: string): KnownProvider => ({
  name,
  assignment: { type: 'rental', rentalHouseIds: [id] },
})

/** Whether a row leaves open who supplies it: "Good" in a column about the state says nothing of that. */
const isOpen = (row: CsvRow, providers: readonly KnownProvider[]): boolean =>
  !row.provider && unknownProviders(row.status || '?', providers).length > 0

function readRow(row: CsvRow, providers: readonly KnownProvider[], supplier: string) {
  const named = isOpen(row, providers) ? { ...row, status: '', provider: supplier } : row
  const item = rowToGearItem(named)
  const text = supplierTextOf(named)
  return item && { ...withNamedProviders(item, text, providers), supplier: text === nobody ? '' : text }
}

/** A table from a file, what of it goes onto the project's gear list, and the way there. */
export function useTableImport(projectId: string, cardId?: string) {
  const { t, tPlural } = useTranslation()
  const { fromText, findByName } = useNewRows()
  const { ownerStamp } = useRowOwner()
  const { providerNames } = useExportSources()
  const project = useProject(projectId)
  const card = project?.temporaryGear.find(({ id }) => id === cardId)
  const [table, setTable] = useState<(GearTable & { fileName: string }) | null>(null)
  const [isUnreadable, setIsUnreadable] = useState(false)
  /** Who supplies the rows that name nobody. */
  const [supplier, setSupplier] = useState(nobody)
  const providers = useMemo(() => {
    const rentalHouses = orderHouses(providerNames.rentalHouses, getAppState().projects)
    return knownProviders({ ...providerNames, rentalHouses, project, t })
  }, [providerNames, project, t])

  /** Names of the table that nobody here has, in its order. */
  const unknown = useMemo(() => {
    const names = table?.rows.flatMap((row) =>
      row.name ? unknownProviders(row.provider ?? '', providers) : [],
    )
    return [...new Map(names?.map((name) => [nameKey(name), name])).values()]
  }, [table, providers])
  const [unwanted, setUnwanted] = useState<ReadonlySet<string>>(new Set())
  const newHouses = useMemo(() => unknown.filter((name) => !unwanted.has(name)), [unknown, unwanted])

  const result = useMemo(() => {
    const houses = newHouses.map((name) => asHouse(name, name))
    return table && groupImportedRows(table.rows, (row) => readRow(row, [...providers, ...houses], supplier))
  }, [table, supplier, providers, newHouses])
  const byCategory = result
    ? [...result.itemsByCategory, ['', result.unassigned] as const].filter(([, items]) => items.length)
    : []
  const items = byCategory.flatMap(([, list]) => list)
  // A card takes all rows, whatever category the table names.
  const groups = card && items.length ? [[categoryDisplayName(t, card.name), items] as const] : byCategory
  const present = useMemo(
    () =>
      new Set(
        (card ? [card] : project && [...project.categories, ...project.temporaryGear])?.flatMap(({ items }) =>
          items.map(({ name }) => nameKey(name)),
        ),
      ),
    [project, card],
  )

  const read = async (source: File | string) => {
    try {
      const isPasted = typeof source === 'string'
      const text = isPasted ? source : await readTextFile(source)
      const fileName = isPasted ? '' : source.name
      if (isPasted && !text.trim()) {
        setTable(null)
        return
      }
      const next = parseGearListCsv(text, (name) => findByName(name) !== undefined)
      setTable({ ...next, fileName })
      setUnwanted(new Set())
      // A table that names providers leaves them out on purpose; the offer of a rental house bears its name.
      const isNamed = next.rows.some((row) => !isOpen(row, providers))
      const heading = `${fileName} ${text}`.toLowerCase()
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

  const makeItem = ({ name, quantity, details, status, providerAssignments }: ImportedGearItem) => {
    const known = fromText(name, { quantity })
    // A table says "Owned" alone. Colleagues have to read whose that is, and the calendar which item it means.
    const mine = known.providerAssignments?.find(({ type }) => type === 'owned_user')
    const suppliers = providerAssignments.map((supplier) =>
      supplier.type === 'owned_user' ? { ...ownerStamp, ...mine, ...supplier } : supplier,
    )
    return {
      ...known,
      name,
      details: details || known.details,
      ...(status && { status }),
      ...(suppliers.length && { providerAssignments: suppliers }),
    }
  }
  const add = () => {
    if (!table) return
    const houses = newHouses.map((name) => asHouse(addRentalHouse({ name }).id, name))
    const known = [...providers, ...houses]
    const rows = groupImportedRows(table.rows, (row) => readRow(row, known, supplier))
    const withRows = (current: Project) =>
      cardId ? withGearOnCard(current, cardId, rows, makeItem) : withImportedGear(current, rows, { makeItem })
    const addRows = () =>
      updateProject(projectId, withRows, {
        actionDescription: t('workspace.import.title', 'Import table'),
      })
    if (!hasChanged(projectId, addRows)) return
    const undo = undoLast(t)
    const takeBack = () => {
      undo.onClick()
      for (const { assignment } of houses) {
        const [id = ''] = assignment.rentalHouseIds ?? []
        if (!findHouseUses(id).length) deleteRentalHouse(id)
      }
    }
    showToast({
      type: 'success',
      message: tPlural('workspace.import.done', items.length, {
        one: '{count} item added to the gear list',
        other: '{count} items added to the gear list',
      }),
      action: { ...undo, onClick: takeBack },
    })
  }

  return {
    table,
    /** The card that takes all rows. */
    card,
    isUnreadable,
    read,
    groups,
    count: items.length,
    skippedCount: result?.skippedCount ?? 0,
    /** Items whose names are on the list already. */
    knownCount: items.filter(({ name }) => present.has(nameKey(name))).length,
    supplier,
    setSupplier,
    suppliers: providers.flatMap(({ name, assignment }) => (assignment.type === 'owned_user' ? [] : name)),
    unknown,
    unwanted,
    setWanted: (name: string, isWanted: boolean) => {
      const next = new Set(unwanted)
      if (isWanted) next.delete(name)
      else next.add(name)
      setUnwanted(next)
    },
    /** Rows whose number is no whole one, with what stands there. */
    unclear: (table?.rows ?? []).flatMap((row) =>
      row.name && !hasWholeQuantity(row) ? `${row.name} (${row.quantity})` : [],
    ),
    /** Whether the table leaves open who supplies some rows. */
    isSupplierOpen: !!table?.rows.some((row) => row.name && isOpen(row, providers)),
    add,
  }
}
