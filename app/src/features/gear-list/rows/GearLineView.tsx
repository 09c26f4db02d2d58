/*
 * Chooses what to draw for a line of the gear list by its `kind`. A line carries ids more than
 * contents: rows, removed items and headings look up by id what they show, so the lookups have to
 * cope with an id that finds nothing. Sets get the whole line, since they also need its item ids.
 */
import { Plus } from 'lucide-react'
import { categoryDisplayName, type GearLine } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { findCategory } from '../findRows'
import { startAdding, useGearList, useHolder } from '../gearListView'
import { GearRow } from './GearRow'
import { GearSetLine } from './GearSetLine'
import { RemovedItemRow } from './RemovedItemRow'
import { useExportedItem } from './rowChange'
import './GearLineView.css'

/** Whatever stands on one line of the list. */
export function GearLineView({ line }: { line: GearLine }) {
  switch (line.kind) {
    case 'item':
      return <GearRow itemId={line.id} categoryId={line.categoryId} />
    case 'set':
      return <GearSetLine line={line} />
    case 'removed':
      return <RemovedLine itemId={line.itemId} />
    case 'heading':
      return <CardHeading categoryId={line.categoryId} />
  }
}

function RemovedLine({ itemId }: { itemId: string }) {
  const { t } = useTranslation()
  const item = useExportedItem(itemId)
  // The line stays empty as long as the hook has no item for this id.
  return item && <RemovedItemRow item={item} t={t} />
}

function CardHeading({ categoryId }: { categoryId: string }) {
  const { t } = useTranslation()
  const { view } = useGearList()
  // Selects the name alone instead of the category, as that is all the heading needs. A category
  // that isn't found gives undefined, which is passed on as an empty name.
  const name = useHolder((project) => findCategory(project, categoryId)?.name)
  return (
    <div className="card-heading">
      <b className="grow clip">{categoryDisplayName(t, name ?? '')}</b>
      <IconButton
        data-edits
        size="sm"
        icon={Plus}
        label={t('gearList.add.to', 'Add to {category}', { category: categoryDisplayName(t, name ?? '') })}
        onClick={() => startAdding(view, categoryId)}
      />
    </div>
  )
}
