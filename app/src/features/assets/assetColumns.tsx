/*
 * Describes the columns of the asset list and how the status of a row is drawn. The list calls
 * assetColumnsOf with the translation and the year, and each cell picks what it needs from its
 * row. The status cells also read GoneGear from the context, so a page can mark vanished gear
 * without changing the rows; with no provider the map is empty and nothing counts as gone.
 */
import { createContext, use } from 'react'
import { type AssetRegisterRow, assetStatusName } from '@/data/billing'
import { type Translate, useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'

/** Gear that is gone, and of which nobody has said to the books where it went, by its id. */
export const GoneGear = createContext<ReadonlyMap<string, 'deleted' | 'lost'>>(new Map())

/**
 * A status that isn't listed here is drawn as 'full'.
 */
const levels: Readonly<Partial<Record<AssetRegisterRow['status'], StatusLevel>>> = {
  active: 'half',
  final: 'half',
  disposed: 'struck',
}

export function AssetStatus({ row, compact }: { row: AssetRegisterRow; compact?: boolean }) {
  const { t } = useTranslation()
  // An entry in the map outranks the status in the register: a row that is 'active' there but
  // 'lost' here gets the triangle and the word "Lost", and is no longer quiet.
  const gone = use(GoneGear).get(row.id)
  const names = {
    deleted: t('assets.status.deleted', 'Deleted'),
    lost: t('ownedGear.status.lost', 'Lost'),
  }
  return (
    <Status level={gone ? 'triangle' : (levels[row.status] ?? 'full')} isQuiet={!gone} compact={compact}>
      {gone ? names[gone] : assetStatusName(t, row)}
    </Status>
  )
}

/**
 * A component of its own, because the cells get only the row while the locale has to come from a
 * hook.
 */
const Amount = ({ children }: { children: number }) => formatSum(children, useTranslation().locale)

export const assetColumnsOf = (t: Translate, year: number): readonly ListColumn<AssetRegisterRow>[] => [
  {
    id: 'mark',
    isPhoneOnly: true,
    onPhone: 'start',
    cell: (row) => <AssetStatus row={row} />,
  },
  { id: 'name', label: t('assets.column.name', 'Asset'), onPhone: 'name', cell: ({ name }) => name },
  {
    id: 'bought',
    label: t('assets.column.bought', 'Bought'),
    width: 92,
    from: 780,
    onPhone: 'detail',
    // A missing date is passed on as it is and never reaches formatDate.
    cell: ({ acquisitionDate }) => acquisitionDate && formatDate(acquisitionDate),
  },
  {
    id: 'state',
    label: t('assets.column.status', 'Status'),
    width: 170,
    from: 560,
    cell: (row) => <AssetStatus row={row} />,
  },
  {
    id: 'cost',
    label: t('assets.column.cost', 'Cost €'),
    width: 104,
    isNumber: true,
    from: 780,
    cell: ({ acquisitionCost }) => <Amount>{acquisitionCost}</Amount>,
  },
  {
    id: 'afa',
    label: t('assets.column.afa', 'AfA {year} €', { year }),
    width: 104,
    isNumber: true,
    onPhone: 'below',
    // A year without depreciation leaves the cell empty, whereas cost and book value are written
    // even when they are 0.
    cell: ({ currentYearAfa }) => (currentYearAfa ? <Amount>{currentYearAfa}</Amount> : null),
  },
  {
    id: 'value',
    label: t('assets.column.value', 'Book value €'),
    width: 112,
    isNumber: true,
    onPhone: 'end',
    cell: ({ restbuchwert }) => <Amount>{restbuchwert}</Amount>,
  },
]
