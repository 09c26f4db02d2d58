/*
 * Checks that gear added for one date only counts on that date. Two shots need the same jib on two
 * shooting days, the jib is there on the first, and so one badge has to appear and one has to give
 * way to its children.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addShot } from '@/core/preproduction'
import { createProject, updateProject } from '@/core/projects'
import { addShotEquipmentToTemporaryGear } from '@/data/projects'
import type { Shot } from '@/data/records/shots'
import { GearBadge } from './GearBadge'
import { ShotListContext, useShotListValue } from './shotList'

const Badges = ({ shots }: { shots: readonly Shot[] }) => (
  <ShotListContext value={useShotListValue(shots[0]?.project_id ?? '')}>
    {shots.map((shot) => (
      <GearBadge key={shot.id} shot={shot}>
        is there
      </GearBadge>
    ))}
  </ShotListContext>
)

it('misses gear on the day of a shot that is there on another one only', () => {
  const { id: project_id } = createProject({ name: 'Ferry' })
  // Shoot day 1 is 2 March and shoot day 2 is 3 March; the jib is added for 2 March alone.
  const shootingPeriods = [{ id: 'a', start: '2026-03-02', end: '2026-03-03' }]
  const equipment = [{ name: 'Jib' }]
  updateProject(project_id, (current) => ({
    ...current,
    ...addShotEquipmentToTemporaryGear(current, equipment, '2026-03-02'),
    shootSchedule: { prepPeriods: [], returnDays: [], shootingPeriods },
  }))
  const shots = [1, 2].map((shoot_day) => addShot({ project_id, equipment, shoot_day }))
  render(<Badges shots={shots} />)
  // `getByText` fails on a second match, so this also proves that only one shot has its gear.
  expect(screen.getByText('is there')).toBeVisible()
  expect(screen.getAllByTitle('Jib')).toHaveLength(1)
})
