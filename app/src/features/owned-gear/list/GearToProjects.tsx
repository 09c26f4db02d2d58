import { useState } from 'react'
import { useRecords } from '@/core/records'
import { countTakenUnits, periodsOf, scheduleTypes } from '@/data/calendar'
import { gearListPlaceOfCategory } from '@/data/devices'
import { countUnits, isOutOfService } from '@/data/owned-gear'
import { ownUnitsIn, withRowsInPlace } from '@/data/projects'
import { projects as projectKind } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Notice, ToggleSwitch } from '@/shared/components'
import { AddToProjectsDialog } from '@/shared/components/projects/AddToProjectsDialog'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { useAddRows } from '@/shared/hooks/projects/useAddRows'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import type { Project } from '@/types'

interface GearToProjectsProps {
  items: readonly ListedGear[]
  onClose: () => void
}

/** Units that are parts of other items come along with these. */
const unitsAlone = (item: ListedGear) => countUnits(item) - item.__partUnits

/** Plans own gear for one or several productions: these very items, not just things of their kind. */
export function GearToProjects({ items, onClose }: GearToProjectsProps) {
  const { t, tPlural } = useTranslation()
  const addRows = useAddRows()
  const { fromOwnedGear } = useNewRows()
  const [withAllUnits, setWithAllUnits] = useState(true)
  const hasSeveral = items.some((item) => unitsAlone(item) > 1)
  const unitsOf = (item: ListedGear) => (withAllUnits ? Math.max(1, unitsAlone(item)) : 1)
  const makeRows = () =>
    items.map((item) => ({
      place: gearListPlaceOfCategory(item.__category),
      row: fromOwnedGear(item, { quantity: unitsOf(item) }),
    }))
  return (
    <AddToProjectsDialog
      description={
        items.length === 1
          ? items[0]?.__title
          : tPlural('ownedGear.itemCount', items.length, { one: '{count} item', other: '{count} items' })
      }
      onAdd={(projects) => addRows(projects, makeRows)}
      onClose={onClose}
    >
      {(projects) => {
        const filled = projects.map((project) => withRowsInPlace(project, makeRows()))
        return (
          <>
            {hasSeveral && (
              <ToggleSwitch
                label={t('ownedGear.withAllUnits', 'With all units')}
                checked={withAllUnits}
                onChange={() => setWithAllUnits(!withAllUnits)}
              />
            )}
            {projects.map((project) => (
              <TakenByOthers
                key={project.id}
                project={project}
                // On the same days only one of them can have it.
                besides={filled.filter(({ id }) => id !== project.id)}
                items={items}
                unitsOf={unitsOf}
              />
            ))}
          </>
        )
      }}
    </AddToProjectsDialog>
  )
}

interface TakenByOthersProps {
  project: Project
  /** Other projects as they are once they have the items, too. */
  besides: readonly Project[]
  items: readonly ListedGear[]
  unitsOf: (item: ListedGear) => number
}

/** What is missing on the days of a project, because somebody has it or it is broken. */
function TakenByOthers({ project, besides, items, unitsOf }: TakenByOthersProps) {
  const { t } = useTranslation()
  const allProjects = useRecords(projectKind)
  const rentals = useRentalsAhead()
  const planned = allProjects.map((known) => besides.find(({ id }) => id === known.id) ?? known)
  const periods = scheduleTypes.flatMap((type) => periodsOf(project, type))
  const taken = countTakenUnits(planned, rentals, { periods, plannedFor: project.id })
  // What its own gear list has already would stand there twice.
  const listed = ownUnitsIn(project)
  const short = items.flatMap((item) => {
    const free = isOutOfService(item)
      ? 0
      : Math.max(0, unitsAlone(item) - (taken.get(item.id) ?? 0) - (listed.get(item.id) ?? 0))
    return free < unitsOf(item)
      ? t('ownedGear.shortOf', '{name} ({free} of {units} free)', {
          name: item.__title,
          free,
          units: countUnits(item),
        })
      : []
  })
  if (!short.length) return null
  return (
    <Notice tone="warning" title={project.name || t('project.untitled', 'Untitled project')}>
      {periods.some(({ start, end }) => start || end)
        ? t('ownedGear.takenThen', 'Not all of it is free on these days: {items}', {
            items: short.join(', '),
          })
        : t('ownedGear.notAllFree', 'Not all of it is free: {items}', { items: short.join(', ') })}
    </Notice>
  )
}
