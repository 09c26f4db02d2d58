import { expect, it } from 'vitest'
import {
  addCameraPackage,
  duplicateCameraPackage,
  movePackageBetweenViews,
  updateCameraPackage,
} from '@/data/projects'
import type { Project, SpecialSetup } from '@/types'
import { listSetupRows, specialSetupEdits } from './specialSetupEdits'

const empty: Project = { id: 'p', name: '', categories: [], temporaryGear: [] }

const rowsOf = ({ categories }: Project) =>
  categories.map(
    ({ name, items }) => `${name}: ${items.map((row) => `${row.quantity} ${row.name}`).join(', ')}`,
  )

function start() {
  const { project, cameraPackage } = addCameraPackage(empty, { fields: { id: 'a' } })
  const camera = { id: 'a', index: 0, letter: 'A', name: 'Cam A', isTemporary: false, cameraPackage }
  const edits = specialSetupEdits(camera, null)
  const setupsOf = (current: Project) => current.settings?.cameraPackages?.[0]?.specialSetups ?? []
  const first = (current: Project) => setupsOf(current)[0] as SpecialSetup
  let rigged = edits.add('Car rig')(project)
  for (const name of ['Suction cup', 'Magic arm'])
    rigged = edits.addEntry(first(rigged), { name, quantity: 2 })(rigged)
  return { edits, first, setupsOf, rigged }
}

it('keeps the gear of a setup on the list in line with it', () => {
  const { edits, first, setupsOf, rigged } = start()
  expect(rowsOf(rigged)).toEqual(['A Cam - Car rig: 2 Suction cup, 2 Magic arm'])
  const [cup, arm] = listSetupRows(first(rigged), rigged)
  let next = edits.setQuantity(first(rigged), cup?.id ?? '', 3)(rigged)
  next = edits.addEntry(first(next), { name: 'Suction cup', quantity: 1 })(next)
  next = edits.removeEntry(first(next), arm as NonNullable<typeof arm>)(next)
  next = edits.rename(first(next), 'Boat')(next)
  expect(rowsOf(next)).toEqual(['A Cam - Boat: 4 Suction cup'])
  // A second one of that name would share its rows.
  next = edits.add('Boat')(next)
  expect(setupsOf(next).map(({ name }) => name)).toEqual(['Boat', 'Boat 2'])
  expect(rowsOf(edits.remove(first(next))(next))).toEqual([])
})

it('gives the copy of a camera setups and rows of its own', () => {
  const { edits, first, rigged } = start()
  const { project } = duplicateCameraPackage({ project: rigged, packageId: 'a' })
  expect(rowsOf(project)).toEqual([
    'A Cam - Car rig: 2 Suction cup, 2 Magic arm',
    'B Cam - Car rig: 2 Suction cup, 2 Magic arm',
  ])
  expect(rowsOf(edits.remove(first(project))(project))).toEqual([
    'B Cam - Car rig: 2 Suction cup, 2 Magic arm',
  ])
})

it('takes the gear of setups along to the days of their camera, and back', () => {
  const { rigged } = start()
  const dates = { startDate: '2026-03-02', endDate: '2026-03-04' }
  const move = (project: Project, direction: string) =>
    movePackageBetweenViews({ project, packageId: 'a', direction, dates })
  const moved = move(rigged, 'toTemporary')
  expect(rowsOf(moved)).toEqual([])
  expect(moved.temporaryGear).toMatchObject([{ name: 'A Cam - Car rig', ...dates }])
  const later = updateCameraPackage({
    project: moved,
    packageId: 'a',
    update: (before) => ({ ...before, endDate: '2026-03-09' }),
  })
  expect(later.temporaryGear).toMatchObject([{ startDate: '2026-03-02', endDate: '2026-03-09' }])
  const back = move(later, 'toPermanent')
  expect(back.temporaryGear).toEqual([])
  expect(back.categories).toEqual(rigged.categories)
})

it('forgets the change to a setup together with it', () => {
  const { edits, first, setupsOf, rigged } = start()
  const both = edits.add('Crane')(rigged)
  const [car, crane] = setupsOf(both) as [SpecialSetup, SpecialSetup]
  const transition = { id: 't', fromSetupId: car.id, toSetupId: crane.id, steps: [] }
  const planned = edits.changeTransitions(() => [transition])(both)
  const transitionsOf = (project: Project) => project.settings?.cameraPackages?.[0]?.setupTransitions
  expect(transitionsOf(edits.rename(first(planned), 'Boat')(planned))).toEqual([transition])
  expect(transitionsOf(edits.remove(crane)(planned))).toEqual([])
})
