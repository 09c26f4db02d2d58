/*
 * Lets the user pick owned gear for a category, in one or two steps. Single items become rows and
 * are added at once, but as soon as a set is among the picks, the picker gives way to
 * SetRowsDialog, which does the adding. The picker also gets the periods in which the gear is
 * needed.
 */
import { toDay } from '@common/wallTime'
import { useState } from 'react'
import { useSharedGear } from '@/core/rental-houses'
import { periodsOf, scheduleTypes } from '@/data/calendar'
import { bookedDays } from '@/data/projects'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { GearPicker } from '@/shared/components/gear-picker'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import type { GearItem } from '@/types'
import { useGearList, useHolder } from '../gearListView'
import { SetRowsDialog } from './SetRowsDialog'

interface OwnGearDialogProps {
  categoryId: string
  onClose: () => void
}

/** Adds what the user owns to a category, whole sets too. */
export default function OwnGearDialog({ categoryId, onClose }: OwnGearDialogProps) {
  const { t } = useTranslation()
  const { holder, actions } = useGearList()
  const project = useHolder((project) => project)
  const newRows = useNewRows()
  const shared = useSharedGear()
  const [chosen, setChosen] = useState<{ sets: GearSet[]; rows: GearItem[] } | null>(null)
  // Both steps share onClose, so leaving the second one closes everything.
  if (chosen)
    return <SetRowsDialog categoryId={categoryId} sets={chosen.sets} others={chosen.rows} onClose={onClose} />
  // Found only when the id belongs to temporary gear. Its booked days are then the periods;
  // otherwise those of the whole project are used, and a template or a missing project has none.
  const dated = project?.temporaryGear.find(({ id }) => id === categoryId)
  return (
    <GearPicker
      sets
      shared={shared}
      title={t('gearList.addOwn', 'Add own gear')}
      plannedFor={holder.id}
      periods={
        dated
          ? bookedDays(dated).map((day) => ({ start: toDay(day) }))
          : !holder.isTemplate && project
            ? scheduleTypes.flatMap((type) => periodsOf(project, type))
            : undefined
      }
      onClose={onClose}
      onPick={(picked) => {
        const sets = picked.flatMap((gear) => (gear.kind === 'set' ? [gear.set] : []))
        const rows = picked.flatMap((gear) =>
          gear.kind === 'item' ? [newRows.fromOwnedGear(gear.item, gear)] : [],
        )
        // Nothing is added yet in this case. Picking one set and two items keeps the two rows in
        // chosen, and they go along when the set is confirmed.
        if (sets.length) return setChosen({ sets, rows })
        actions.add(categoryId, rows)
        onClose()
      }}
    />
  )
}
