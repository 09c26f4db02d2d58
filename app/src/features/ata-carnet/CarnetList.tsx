/*
 * Lists the carnet's gear in groups, by category or by case, and lets rows be opened, packed or
 * left at home. The groups are worked out from the rows and cases of the packing whenever these or
 * the view change; GroupedList then draws them through renderRow. Changes go back through
 * setTravels and the callbacks, so the list keeps no copy of the gear. The view 'gaps' is the one
 * by category, cut down to rows that lack something.
 */
import { PackagePlus } from 'lucide-react'
import { type KeyboardEvent, useCallback, useMemo } from 'react'
import type { CarnetGap } from '@/data/carnet'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { GroupHeader, IconButton } from '@/shared/components'
import { GroupedList } from '@/shared/components/GroupedList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatCurrency } from '@/shared/utils/currency'
import { formatWeight } from '@/shared/utils/formatWeight'
import { CarnetRowLine } from './CarnetRowLine'
import type { CarnetPacking, PackingRow } from './useCarnetPacking'

export type CarnetView = 'all' | 'gaps' | 'cases'

interface CarnetListProps {
  packing: CarnetPacking
  view: CarnetView
  onOpen: (id: string) => void
  onPack: (caseId: string) => void
}

/** The gear by category, or by the case in which it lies. */
export function CarnetList({ packing, view, onOpen, onPack }: CarnetListProps) {
  const { t, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // A phone gets rows of 58, a touch screen that is wider 52, and anything else 34; where both
  // queries match, the phone wins.
  const isTouch = useMediaQuery('(pointer: coarse)')
  const { rows, cases, setTravels } = packing

  const groups = useMemo(() => {
    if (view === 'cases') {
      // The cases' own ids belong in the set too: a case is already the header of its group and
      // would otherwise turn up again as not packed.
      const packed = new Set(cases.flatMap(({ id, contents }) => [id, ...contents.map((row) => row.id)]))
      // A null position means that the item stays at home, so it isn't missing from a case. The
      // views by category still show it.
      const loose = rows.filter(({ id, position }) => !packed.has(id) && position !== null)
      return [
        ...cases.map(({ id, row, contents, totals }) => {
          const inside = contents as PackingRow[]
          const { totalWeightKg, totalDeclaredValue } = totals
          // Gaps of the case itself count as well: an unweighed case makes its sum as incomplete
          // as an unweighed item in it.
          const gaps = new Set([row as PackingRow, ...inside].flatMap((member) => member.gaps))
          // Who loads a helicopter by this figure has to know that something is missing in it.
          const sumOf = (gap: CarnetGap, sum: string) =>
            gaps.has(gap) ? t('carnet.cases.atLeast', 'at least {sum}', { sum }) : sum
          // Weights are kept in kilograms and formatted from grams, so 10.5 becomes 10500. A sum
          // of 0 turns into false and is filtered out before joining, which also avoids a stray
          // dot between the two.
          const sums = [
            totalWeightKg > 0 && sumOf('weight', formatWeight(totalWeightKg * 1000, locale, 'metric')),
            totalDeclaredValue > 0 &&
              sumOf('value', formatCurrency(totalDeclaredValue, null, { decimals: 0 })),
          ]
          // The prefix keeps the group of a case apart from the fixed id 'loose', whatever the
          // case is called.
          return {
            id: `case ${id}`,
            header: (
              <GroupHeader
                name={row.name}
                count={inside.length}
                detail={sums.filter(Boolean).join(' · ')}
                actions={
                  <IconButton
                    data-edits
                    icon={PackagePlus}
                    label={t('carnet.cases.pack', 'Pack {name}', { name: row.name ?? '' })}
                    onClick={() => onPack(id)}
                  />
                }
              />
            ),
            rows: inside,
          }
        }),
        {
          id: 'loose',
          header: <GroupHeader name={t('carnet.cases.loose', 'Not packed')} count={loose.length} />,
          rows: loose,
        },
      ]
    }
    // A Map keeps the order of insertion, so categories appear in the order of their first row,
    // and rows within them stay in the order of the packing.
    const byCategory = new Map<string, PackingRow[]>()
    for (const row of rows) {
      if (view === 'gaps' && !row.gaps.length) continue
      const { categoryName = '' } = row
      byCategory.set(categoryName, [...(byCategory.get(categoryName) ?? []), row])
    }
    return [...byCategory].map(([name, members]) => ({
      id: `category ${name}`,
      header: <GroupHeader name={categoryDisplayName(t, name)} count={members.length} />,
      rows: members,
    }))
  }, [rows, cases, view, locale, t, onPack])

  const renderRow = useCallback(
    (row: PackingRow) => <CarnetRowLine row={row} onOpen={onOpen} onTravels={setTravels} />,
    [onOpen, setTravels],
  )
  // Enter opens the row, and space does what its checkbox does: an item at home, with position
  // null, is told to travel, and any other to stay. The checkbox is out of the tab order, so this
  // is how the keyboard reaches it.
  const handleKey = (event: KeyboardEvent, row: PackingRow) => {
    if (event.key === 'Enter') onOpen(row.id)
    else if (event.key === ' ') setTravels(row.id, row.position === null)
    else return
    // Only the two keys handled above get here; it stops space from scrolling the list. Other keys
    // have returned and keep their usual effect.
    event.preventDefault()
  }
  return (
    <div className="ui-card">
      <GroupedList
        label={t('carnet.items', 'Gear for customs')}
        groups={groups}
        renderRow={renderRow}
        onRowKeyDown={handleKey}
        isExact
        rowHeight={isPhone ? 58 : isTouch ? 52 : 34}
        headerHeight={isPhone || isTouch ? 44 : 34}
      />
    </div>
  )
}
