/*
 * Offers places to drop dragged items: a few sets, then a new set. The tray reports a drop by the
 * id of its target, which is matched back to a set to add the items; an id that matches no set
 * asks for a new one.
 */
import { useRecords } from '@/core/records'
import { type GearSet, gearSets } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { DropTray } from '@/shared/components/DropTray'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import type { RowDrag } from '@/shared/hooks/ui/useRowDrag'
import { useAddToSet } from './useAddToSet'

/**
 * Ids of set targets begin with 'drop-set-', so none can equal this one.
 */
const newSet = 'drop-create-new-set'
/**
 * With 8 sets the tray shows the first 5 and the new set, 6 targets in all.
 */
const mostShown = 5

interface SetDropAreaProps {
  drag: RowDrag
  items: readonly ListedGear[]
  onEnd: (isDropped: boolean) => void
  onNewSet: () => void
}

/** The sets, while items follow the mouse. The bar for selected rows does the same by keys. */
export default function SetDropArea({ drag, items, onEnd, onNewSet }: SetDropAreaProps) {
  const { t, tPlural } = useTranslation()
  const sets = useRecords(gearSets).filter(({ deleted_at }) => !deleted_at)
  const addToSet = useAddToSet()
  // True when each dragged item is a member already, whatever its quantity. One that isn't keeps
  // the target on.
  const holdsAll = ({ items: members = [] }: GearSet) =>
    items.every(({ id }) => members.some(({ owned_gear_id }) => owned_gear_id === id))
  return (
    <DropTray
      drag={drag}
      title={t('ownedGear.sets.drop', 'Drop onto a set')}
      label={
        <>
          <b>{items[0]?.__title}</b>
          {items.length > 1 && ` +${items.length - 1}`}
          <br />
          {t('ownedGear.sets.dropHint', 'Drop onto a set to add')}
        </>
      }
      targets={[
        ...sets.slice(0, mostShown).map((set) => ({
          id: `drop-set-${set.id}`,
          name: set.name ?? '',
          isOff: holdsAll(set),
          detail: holdsAll(set)
            ? t('ownedGear.sets.alreadyIn', 'Already in set')
            : tPlural('ownedGear.sets.itemCount', set.items?.length ?? 0, {
                one: '{count} item',
                other: '{count} items',
              }),
        })),
        { id: newSet, name: t('ownedGear.sets.new', 'New set') },
      ]}
      onDrop={(target) => {
        // Must build the id just as `targets` does, or a drop on a set would open a new one.
        const set = sets.find(({ id }) => target === `drop-set-${id}`)
        if (set) addToSet(set, items)
        else onNewSet()
      }}
      onEnd={onEnd}
    />
  )
}
