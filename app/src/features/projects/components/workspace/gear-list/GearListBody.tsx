import { useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { GroupedList } from '@/shared/components/GroupedList'
import type { GearLine } from '../../../hooks/gear-list/gearGroups'
import { useGearGroups } from '../../../hooks/gear-list/useGearGroups'
import { GearRow } from '../../category-item/GearRow'
import { CategoryHeader } from './CategoryHeader'

const renderRow = (line: GearLine) =>
  line.kind === 'item' ? <GearRow itemId={line.id} categoryId={line.categoryId} /> : null

export function GearListBody() {
  const { t } = useTranslation()
  const groups = useGearGroups()
  const shown = useMemo(
    () =>
      groups.map(({ id, rows }) => ({
        id,
        rows,
        header: <CategoryHeader categoryId={id} />,
      })),
    [groups],
  )
  return (
    <div className="ui-card list">
      <GroupedList label={t('gearList.title', 'Gear List')} groups={shown} renderRow={renderRow} />
    </div>
  )
}
