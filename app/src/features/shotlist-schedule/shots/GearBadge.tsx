import { CalendarPlus, ListPlus, TriangleAlert } from 'lucide-react'
import { updateProject, useProject } from '@/core/projects'
import { gearOfShot, missingGear } from '@/data/preproduction'
import { addLightsToGearList, addShotEquipmentToTemporaryGear, listShootingDays } from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Menu } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { stepWithUndo } from '../shell/stepWithUndo'
import { useShotList } from './shotList'
import './GearBadge.css'

/** Says what a shot needs and the gear list lacks, and puts it there. */
export function GearBadge({ shot, isShort }: { shot: Shot; isShort?: boolean }) {
  const { cameras, lenses, gear } = useShotList()
  if (shot.shot_status === 'omitted') return null
  const missing = missingGear(gearOfShot(shot, cameras, lenses), gear)
  return missing.length ? <Badge shot={shot} missing={missing} isShort={isShort} /> : null
}

function Badge({
  shot,
  missing,
  isShort,
}: {
  shot: Shot
  missing: ReturnType<typeof missingGear>
  isShort?: boolean
}) {
  const { t } = useTranslation()
  const { projectId } = useShotList()
  const project = useProject(projectId)
  const day = shot.shoot_day ? listShootingDays(project)[shot.shoot_day - 1] : undefined
  const names = missing.map(({ name, qty = 1 }) => (qty > 1 ? `${qty}× ${name}` : name)).join(', ')
  const done = t('preproduction.gear.added', '{names} added to the gear list', { names })
  return (
    <Menu
      align="start"
      trigger={
        <button type="button" tabIndex={-1} className="gear-missing" title={names}>
          <TriangleAlert />
          {isShort
            ? t('preproduction.gear.short', 'Gear')
            : t('preproduction.gear.missing', 'Not on gear list')}
        </button>
      }
      items={[
        {
          label: t('preproduction.gear.add', 'Add {names} to the gear list', { names }),
          icon: ListPlus,
          onSelect: () =>
            stepWithUndo(done, () => {
              // Read within the update: what others have added meanwhile stays.
              updateProject(
                projectId,
                (current) =>
                  addLightsToGearList(current, missing, { raiseQuantity: true, categoryName: 'Camera' })
                    ?.project ?? current,
              )
            }),
        },
        !!day && {
          label: t('preproduction.gear.addForDay', 'Only for {day}', { day: formatDate(day) }),
          icon: CalendarPlus,
          onSelect: () =>
            stepWithUndo(done, () => {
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
