/*
 * Compares what a shot needs with the gear there is on its shooting day and shows a warning button
 * if something is lacking. Pressing it opens a menu that adds the missing pieces to the gear list,
 * or only for the day of the shot. Cameras, lenses and the gear by day come from the shot list's
 * context, so badges must be rendered within it. Once the project has the gear, nothing is missing
 * and the children take the badge's place.
 */
import { CalendarPlus, ListPlus, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { updateProject, useProject } from '@/core/projects'
import { gearOfShot, missingGear } from '@/data/preproduction'
import {
  addShotEquipmentToGearList,
  addShotEquipmentToTemporaryGear,
  listShootingDays,
  type NeededGear,
} from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { AnchoredMenu } from '@/shared/components'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { formatDate } from '@/shared/utils/dates'
import { useShotList } from './shotList'
import './GearBadge.css'

interface GearBadgeProps {
  shot: Shot
  isShort?: boolean
  /** Stands in place of the badge when nothing is missing. */
  children?: ReactNode
}

/** Says what a shot needs and the gear list lacks, and puts it there. */
export function GearBadge({ shot, isShort, children = null }: GearBadgeProps) {
  const { t } = useTranslation()
  const { cameras, lenses, gearOn } = useShotList()
  // The pressed button is both the sign that the menu is open and the element it is anchored to;
  // null means closed.
  const [button, setButton] = useState<Element | null>(null)
  // An omitted shot won't be filmed and so misses nothing, whatever its equipment says.
  if (shot.shot_status === 'omitted') return children
  const missing = missingGear(gearOfShot(shot, cameras, lenses), gearOn(shot.shoot_day))
  if (!missing.length) return children
  // Two jibs and a slider read "2× Jib, Slider"; an entry without a quantity counts as one.
  const names = missing.map(({ name, qty = 1 }) => (qty > 1 ? `${qty}× ${name}` : name)).join(', ')
  return (
    <>
      <button
        type="button"
        tabIndex={-1}
        className="gear-missing"
        title={names}
        aria-haspopup="menu"
        onClick={(event) => setButton(event.currentTarget)}
      >
        <TriangleAlert />
        {isShort
          ? t('preproduction.gear.short', 'Gear')
          : t('preproduction.gear.missing', 'Not on gear list')}
      </button>
      {/* Long lists scroll past many badges: only a pressed one has its menu. */}
      {button && (
        <GearMenu
          shot={shot}
          missing={missing}
          names={names}
          anchor={button}
          onClose={() => setButton(null)}
        />
      )}
    </>
  )
}

interface GearMenuProps {
  shot: Shot
  /**
   * Has at least one entry, since the badge isn't drawn for an empty list.
   */
  missing: readonly NeededGear[]
  names: string
  anchor: Element
  onClose: () => void
}

function GearMenu({ shot, missing, names, anchor, onClose }: GearMenuProps) {
  const { t } = useTranslation()
  const { projectId } = useShotList()
  const project = useProject(projectId)
  // Shooting days count from 1 and the list from 0: day 2 reads index 1. A shot without a day, or
  // with one past the end of the schedule, gets undefined, and the menu then leaves out the entry
  // for that day.
  const day = shot.shoot_day ? listShootingDays(project)[shot.shoot_day - 1] : undefined
  const done = t('preproduction.gear.added', '{names} added to the gear list', { names })
  return (
    <AnchoredMenu
      anchor={anchor}
      onClose={onClose}
      items={[
        {
          label: t('preproduction.gear.add', 'Add {names} to the gear list', { names }),
          icon: ListPlus,
          // `stepWithUndo` gets the message and the change together. Where the helper returns null
          // or undefined, the project stays as it is.
          onSelect: () =>
            stepWithUndo(done, () => {
              // Read within the update: what others have added meanwhile stays.
              updateProject(projectId, (current) => addShotEquipmentToGearList(current, missing) ?? current)
            }),
        },
        !!day && {
          label: t('preproduction.gear.addForDay', 'Only for {day}', { day: formatDate(day) }),
          icon: CalendarPlus,
          onSelect: () =>
            stepWithUndo(done, () => {
              // Takes the current project in the same way, but ties the pieces to this date, so a
              // shot on another day can still miss them.
              updateProject(
                projectId,
                (current) => addShotEquipmentToTemporaryGear(current, missing, day) ?? current,
              )
            }),
        },
      ]}
    />
  )
}
