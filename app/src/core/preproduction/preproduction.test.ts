/*
 * Runs the functions of preproduction on real records: scenes, shots, floor plans, scripts and
 * shooting days, without mocks of the modules. A new project with its own history is made before
 * each test, and the helpers below read its id from a shared variable, so they work on the project
 * of the running test. The usual path is to build records through the public functions, change one
 * thing, and compare short texts made from the lists. Where a change must count as one step, a
 * single undo has to bring the former state back. Changes from other devices are put in past these
 * functions, and then the code that reconciles them is called or its timers are run.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { sceneShotOf } from '@/data/preproduction'
import { buildCoverage, planSetups } from '@/data/preproduction/floorplan'
import { parseScriptText } from '@/data/preproduction/script/parsePrintedScript'
import { notesOfDay } from '@/data/projects'
import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import { floorPlans } from '@/data/records/floorPlans'
import { shots } from '@/data/records/shots'
import { atOnce } from '@/shared/utils/inSlices'
import type { Project } from '@/types'
import {
  createProject,
  deletePermanently,
  duplicateProject,
  findProject,
  openHistory,
  undo,
  updateProject,
} from '../projects'
import { followDays } from '../projects/followDays'
import { addRecord, getRecord, inOneStep, loadRecords, receivedRecords } from '../records'
import * as plan from '.'
import { keepWorkedOn } from './keepWorkedOn'

/**
 * The result of the parser goes through atOnce, so that tests can use the scenes without awaiting
 * anything.
 */
const scenesIn = (text: string) => atOnce(parseScriptText(text)).scenes
/**
 * Goes up with each test and is not set back. Nothing here clears the records of earlier tests, so
 * a new project id is what keeps them out of the lists.
 */
let count = 0
let project_id = ''
/**
 * Answers the id alone, or an empty text if nothing was added. The scene gets no episode, which
 * matters in the tests that add episodes later.
 */
const scene = (scene_number: string) =>
  plan.addScenes([{ project_id, scene_number, heading: 'INT.' }])[0]?.id ?? ''
/**
 * The fields are spread last, so a test can replace even the project or the scene. No scene number
 * is given; it has to come from the scene itself.
 */
const shot = (scene_id: string, fields = {}) => plan.addShot({ project_id, scene_id, ...fields }).id
/**
 * Writes shots in list order as scene number, shot number and description, such as "1/2 b". The
 * trim removes the space behind a shot without a description, and a shot in no scene begins with
 * the slash, such as "/1".
 */
const numbers = () =>
  plan
    .getShots(project_id)
    .map((entry) => `${entry.scene_number}/${entry.shot_number} ${entry.action_description ?? ''}`.trim())

// The history is opened for the project that was just created, as the tests call undo without
// naming one.
beforeEach(() => {
  project_id = `project ${count++}`
  createProject({ id: project_id, name: 'Kaltes Ufer' })
  openHistory(project_id)
})

it('keeps shots at the end of their scene, and their numbers in order', () => {
  const one = scene('1')
  const two = scene('2')
  const first = shot(one, { action_description: 'a' })
  shot(two)
  shot(one, { action_description: 'b' })
  const sub = plan.addSubshot(first)
  // The sub-shot was added after "b" but stands right behind its parent and takes a number below
  // it, 1.1, so "b" stays number 2.
  expect(numbers()).toEqual(['1/1 a', '1/1.1', '1/2 b', '2/1'])
  // Index 2 is "b", as the sub-shot takes index 1.
  const last = plan.getShots(project_id)[2]?.id ?? ''
  plan.moveShots(project_id, [first], { after: last }, { description: 'Move' })
  // The sub-shot goes along with its parent, and both get new numbers: 1/1 becomes 1/2, and 1/1.1
  // becomes 1/2.1.
  expect(numbers()).toEqual(['1/1 b', '1/2 a', '1/2.1', '2/1'])
  expect(undo()?.description).toBe('Move')
  expect(numbers()).toEqual(['1/1 a', '1/1.1', '1/2 b', '2/1'])
  // Two effects are checked on one edit: the day is handed down to the sub-shot, and the status
  // "completed" sets the time of completion.
  plan.updateShot(first, { shoot_day: 3, shot_status: 'completed' })
  expect(plan.findShot(project_id, sub?.id ?? '')).toMatchObject({ shoot_day: 3 })
  expect(plan.findShot(project_id, first)?.completed_at).toBeTruthy()
  // The other form of the call, with one field and its value. Leaving "completed" has to clear the
  // time again, or an omitted shot would still look finished.
  plan.updateShot(first, 'shot_status', 'omitted')
  expect(plan.findShot(project_id, first)?.completed_at).toBeUndefined()
  plan.deleteShots([first])
  // The sub-shot is gone with its parent, and "b" moves up from 2 to 1, since it has no shooting
  // day that would hold its number.
  expect(numbers()).toEqual(['1/1 b', '2/1'])
})

// Both ways into another scene have to end alike: a move within the list, and an edit of the scene
// field that says nothing about the position.
it.each(['moved', 'edited'])('gives back its number to a shot that is %s into a scene with slates', (how) => {
  const one = scene('1')
  const two = scene('2')
  // All shots get a shooting day here. Unlike in the test before, their numbers then have to stay
  // as they are, even if that leaves a gap.
  const [first = ''] = ['a', 'b', 'c'].map((action_description) =>
    shot(one, { action_description, shoot_day: 3 }),
  )
  shot(two, { action_description: 'x', shoot_day: 3 })
  const before = numbers()
  // The scene number is left empty on purpose: the result must show "2", taken from the new scene.
  const place = { scene_id: two, scene_number: '' }
  if (how === 'moved') plan.moveShots(project_id, [first], { after: null, ...place }, { description: '' })
  else plan.updateShot(first, place, { description: '' })
  plan.repairShotOrder(project_id)
  // Sorted, because the two ways may put the shot at different positions. "b" and "c" keep 2 and
  // 3, "x" keeps 1, and "a" takes the next free number, 2, although the move puts it first.
  expect(numbers().toSorted()).toEqual(['1/2 b', '1/3 c', '2/1 x', '2/2 a'])
  undo()
  // The repair runs again after the undo, since it must not take the regained number 1/1 from "a"
  // a second time.
  plan.repairShotOrder(project_id)
  expect(numbers()).toEqual(before)
})

// A lens can stand in a shot as an entry of its equipment, known by name, or as the id of a chosen
// lens. The test follows a shot from the first form to the second, and back for a shot that is
// already done.
it('gives shots the lens that they name once it is chosen, and the one that takes its place', () => {
  const one = scene('1')
  const equipment = [{ name: '40 mm' }, { name: 'Jib' }]
  const planned = shot(one, { equipment })
  const taken = shot(one, { lens_gear_id: 'signature', shot_status: 'completed' })
  // Replaces the whole choice of lenses by one of 40 mm, and hands the project from before and
  // after to followLenses, which finds the difference. Answers for both shots the lens id,
  // followed by the names of their equipment.
  const choose = (id: string) => {
    const before = findProject(project_id) as Project
    const lenses = { selectedLenses: [{ id, name: `${id} 40mm T1.8`, focalLength: '40 mm' }] }
    const after = updateProject(project_id, (project) => ({ ...project, projectRequirements: { lenses } }))
    plan.followLenses(before, after as Project)
    return [planned, taken].map((id) => {
      const { lens_gear_id, equipment = [] } = plan.findShot(project_id, id) ?? {}
      return [lens_gear_id, ...equipment.map(({ name }) => name)]
    })
  }
  // The entry "40 mm" matches the focal length, so it leaves the equipment and becomes the lens
  // id. The jib is no lens and stays.
  expect(choose('signature')).toEqual([['signature', 'Jib'], ['signature']])
  // The planned shot changes to the new lens of the same focal length. The completed one was not
  // shot with it, so it loses the id and keeps "40 mm" as plain equipment.
  expect(choose('supreme')).toEqual([
    ['supreme', 'Jib'],
    [null, '40 mm'],
  ])
})

it('deletes with a scene what serves no other one', async () => {
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const two = scene('2')
  shot(one)
  const own = addRecord(floorPlans, { project_id, name: 'Own', scene_ids: [one] })
  const both = addRecord(floorPlans, { project_id, name: 'Both', scene_ids: [one, two] })
  plan.updateScene(one, { scene_number: '1A' })
  // The shot shows the new number without having been edited, so renaming a scene reaches its
  // shots.
  expect(numbers()).toEqual(['1A/1'])
  plan.deleteScene(one)
  expect([plan.getScenes(project_id).length, numbers().length]).toEqual([1, 0])
  // The plan is marked as deleted and its record stays, which is why it can still be read here.
  // The shared plan merely loses the scene from its list.
  expect(getRecord(floorPlans, own.id)?.deleted).toBe(true)
  expect(getRecord(floorPlans, both.id)?.scene_ids).toEqual([two])
  undo()
  // One undo takes back the deletion alone: the shot returns, and its scene is still called 1A
  // from the step before.
  expect(numbers()).toEqual(['1A/1'])
})

it('gives the cameras of a plan that was copied for another scene shots of their own there', async () => {
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const two = scene('2')
  const camera = { type: 'camera' as const, label: '', x: 0, y: 0, rotation: 0, properties: {} }
  const shed = plan.addFloorPlan({ project_id, name: 'Shed', scene_ids: [one] })
  // Adding a camera also creates its shot in the scene of the plan, and the node that comes back
  // holds the id of that shot.
  const [first] = plan.addPlanCameras(shed.id, [camera])
  plan.updateShot(first?.linked_shot_id ?? '', { lens_gear_id: '25 mm' })
  // The copied camera points to the same shot as the original at first. What happens to that link
  // depends on the scenes that the copy is given next.
  const copy = plan.duplicateFloorPlan(shed.id, 'Shed, copy')?.id ?? ''
  const shotOf = (planId: string) =>
    plan.findShot(project_id, plan.getFloorPlanNodes(planId)[0]?.linked_shot_id ?? '')

  plan.linkPlanScenes(copy, [one, two]) // a variant for both shows the same shot
  expect(shotOf(copy)?.id).toBe(first?.linked_shot_id)
  plan.linkPlanScenes(copy, [two])
  // The copy no longer serves scene 1, so its camera gets a new shot in scene 2. That shot starts
  // at number 1 there and brings the lens along, so the planning is not lost.
  expect(shotOf(copy)).toMatchObject({ scene_id: two, shot_number: '1', lens_gear_id: '25 mm' })
  expect(shotOf(shed.id)).toMatchObject({ id: first?.linked_shot_id, scene_id: one })
  undo()
  // The new shot and the new link have to go in the same undo. Otherwise the camera would point to
  // a shot that no longer exists.
  expect([shotOf(copy)?.id, numbers()]).toEqual([first?.linked_shot_id, ['1/1']])
})

it('brings back a scene that others have deleted only where somebody has gone on working in it', async () => {
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const two = scene('2')
  const shed = plan.addFloorPlan({ project_id, name: 'Shed', scene_ids: [one] })
  const lamp = { type: 'light' as const, label: '', x: 0, y: 0, rotation: 0, properties: {} }
  plan.addFloorPlanNodes(shed.id, [{ ...lamp, type: 'wall' }])
  shot(two)
  // The plan serves scene 1 alone, so it is deleted with that scene, and its wall too.
  for (const id of [one, two]) plan.deleteScene(id)
  // Comes from a device that was offline.
  addRecord(floorPlanNodes, { ...lamp, project_id, floor_plan_id: shed.id })
  // All three deleted ids are handed over. The new lamp lies on the plan, and the plan leads back
  // to scene 1; the shot of scene 2 was there before the deletion and is no reason to keep that
  // scene.
  await keepWorkedOn([one, two, shed.id])
  expect(plan.getScenes(project_id).map(({ id }) => id)).toEqual([one])
  // The wall has to return as well as the lamp, or the plan would come back without its drawing.
  expect(plan.getFloorPlanNodes(shed.id).map(({ type }) => type)).toEqual(['light', 'wall'])
  expect(plan.getFloorPlans(project_id).map(({ id }) => id)).toEqual([shed.id])
})

it('brings a scene that a new script has dropped back as omitted, where somebody went on working in it', async () => {
  // Numbers the scenes by their position, so "SHED" is scene 2 in the first script. Each has its
  // own action line, by which versions can be compared.
  const take = (...names: string[]) => {
    const text = names.map((name, index) => `${index + 1} INT. ${name} - DAY\n\nRain on the ${name}.`)
    plan.importScript(project_id, { episodeId: null, name: '', scenes: scenesIn(text.join('\n\n')) })
  }
  take('KITCHEN', 'SHED')
  const shed = plan.getScenes(project_id)[1]?.id ?? ''
  take('KITCHEN')
  // Nobody has worked on the shed yet, so the new script removes it entirely instead of keeping it
  // as omitted.
  expect(plan.getScenes(project_id)).toHaveLength(1)
  // Added straight to the records with the id of the scene that is gone, as a change from another
  // device would arrive.
  addRecord(shots, { project_id, scene_id: shed, scene_number: '2', shot_number: '1', sort_index: 'a' })
  await keepWorkedOn([shed])
  // It returns under its old id, so that the new shot finds it, and is marked as omitted because
  // the current script does not have it.
  expect(plan.getScenes(project_id)[1]).toMatchObject({ id: shed, is_omitted: true })
})

it('lets go of what lamps have ordered with the scene that they light', async () => {
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const { id } = plan.addFloorPlan({ project_id, name: 'Shed', scene_ids: [one] })
  const place = { type: 'light' as const, label: '', x: 0, y: 0, rotation: 0 }
  // The name of the base light is what makes the lamp count as a device. A lamp without a link to
  // one would order nothing.
  const lamps = plan.addFloorPlanNodes(id, [{ ...place, properties: { baseLight: { name: 'M18' } } }])
  plan.orderPlanLights(lamps)
  // A flat list of categories, each followed by the name of its first item. It is empty if there
  // are no categories.
  const listed = () =>
    findProject(project_id)?.categories.flatMap(({ name, items }) => [name, items[0]?.name])
  expect(listed()).toEqual(['Lighting', 'M18'])
  plan.deleteScene(one)
  // The deletion runs from the scene to its plan, from there to the lamp and on to the gear list,
  // where the empty category goes too.
  expect([listed(), plan.getFloorPlanNodes(id).length]).toEqual([[], 0])
  undo()
  // Four kinds of records were changed, yet one undo restores the lamp and its order together.
  expect([listed(), plan.getFloorPlanNodes(id).length]).toEqual([['Lighting', 'M18'], 1])

  const old = { deleted: true, updated_at: '2020-01-01T00:00:00.000Z' }
  // Without keepEditTime the date of 2020 would not last, and the node would count as deleted just
  // now.
  const gone = addRecord(
    floorPlanNodes,
    { ...place, ...old, project_id, floor_plan_id: id, properties: {} },
    { keepEditTime: true },
  )
  plan.forgetOldPlanNodes()
  // Here the record itself is gone, not merely marked as deleted. The lamp that is still in use
  // stays.
  expect(getRecord(floorPlanNodes, gone.id)).toBeUndefined()
  expect(plan.getFloorPlanNodes(id)).toHaveLength(1)
})

// Each row gives the other shots of the scene and the day that a new one should get. In the first
// row the omitted shot has no day but does not count, so 2 remains. One open shot without a day,
// or one that is completed, is enough for null.
it.each([
  ['the day of its scene', [{ shoot_day: 2 }, { shoot_day: 2 }, { shot_status: 'omitted' }], 2],
  ['no day while a part of its scene has none', [{ shoot_day: 2 }, {}], null],
  ['no day of a scene that was begun', [{ shoot_day: 2, shot_status: 'completed' }], null],
])('gives a new shot %s', (_, others, expected) => {
  const one = scene('1')
  // All shots are made before any gets its day. Made in turn, the second one of the second row
  // would take over day 2 by itself, and no shot without a day would be left to test.
  const ids = others.map(() => shot(one))
  for (const [index, id] of ids.entries()) plan.updateShot(id, others[index] as object)
  expect(plan.findShot(project_id, shot(one))?.shoot_day).toBe(expected)
})

// The second shooting day is the date in the row, and it is compared with the real clock. One date
// lies far ahead; the other has to be in the past for its row to hold.
it.each([
  ['2999-01-02', 2],
  ['2026-01-02', null],
])('plans a shot for the day of its scene, %s, unless that is over', (last, expected) => {
  const shootingPeriods = ['2026-01-01', last].map((day) => ({ start: day, end: day }))
  const shootSchedule = { prepPeriods: [], shootingPeriods, returnDays: [] }
  updateProject(project_id, (project) => ({ ...project, shootSchedule }))
  const one = scene('1')
  shot(one, { shoot_day: 2 })
  expect(plan.findShot(project_id, shot(one))?.shoot_day).toBe(expected)
})

it('takes all scenes into the first episode, unless one was sorted in before', () => {
  scene('1')
  const pilot = plan.addEpisode(project_id, 1, 'Pilot')
  // A project without episodes has its scenes in none, so the first episode takes them all.
  expect(plan.getScenes(project_id)[0]).toMatchObject({ episode_id: pilot.id })
  // Has the same number as the first scene but no episode. Now that the other one is sorted in,
  // the second episode must not take this one by itself.
  const two = scene('1')
  plan.addEpisode(project_id, 2, 'Second')
  expect(plan.getScenes(project_id).find(({ id }) => id === two)?.episode_id).toBeFalsy()
  // With "delete-all" the scenes go with their episode. What is left is the scene that was never
  // sorted in.
  plan.deleteEpisode(pilot.id, 'delete-all')
  expect(plan.getScenes(project_id).map(({ id }) => id)).toEqual([two])
})

it('copies a project with all that belongs to it, and deletes it with that', async () => {
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const linked_shot_id = shot(one, { shot_status: 'completed', completed_at: '2026-02-02T09:00:00Z' })
  const { id: floor_plan_id } = addRecord(floorPlans, { project_id, name: 'Shed', scene_ids: [one] })
  const node = { type: 'camera' as const, label: '', x: 1, y: 2, rotation: 0, properties: {} }
  addRecord(floorPlanNodes, { ...node, project_id, floor_plan_id, linked_shot_id })
  const copy = duplicateProject(project_id, 'Copy')?.id ?? ''
  // Loaded again, as the nodes of the plans are copied apart from the scenes and shots. They may
  // still come later, which is why the checks on them poll.
  await loadRecords(floorPlanNodes)
  await Promise.resolve()
  const [copiedScene] = plan.getScenes(copy)
  const [copiedShot] = plan.getShots(copy)
  const [copiedPlan] = plan.getFloorPlans(copy)
  // References between records have to point to the copies. A shot that kept the old scene id
  // would belong to a scene of the other project.
  expect(copiedShot?.scene_id).toBe(copiedScene?.id)
  expect(copiedShot).not.toHaveProperty('shot_status') // planned for another job
  expect(copiedPlan?.scene_ids).toEqual([copiedScene?.id])
  await expect.poll(() => plan.getFloorPlanNodes(copiedPlan?.id ?? '').length).toBe(1)
  // The link from camera to shot crosses two kinds of records, so both must use the same new ids.
  expect(plan.getFloorPlanNodes(copiedPlan?.id ?? '')[0]?.linked_shot_id).toBe(copiedShot?.id)
  await deletePermanently(project_id)
  expect([findProject(project_id), plan.getShots(project_id).length]).toEqual([undefined, 0])
  await expect.poll(() => plan.getFloorPlanNodes(floor_plan_id).length).toBe(0)
  // Deleting the original must leave the copy alone, which would fail if they shared any shots.
  expect(plan.getShots(copy)).toHaveLength(1)
})

it('takes a new version of the script in one step, and loses no work', () => {
  const script = (text: string) => ({ episodeId: null, name: '', scenes: scenesIn(text) })
  // One line per scene with its number, heading and, if so, "omitted". The filter drops the empty
  // or false parts before joining.
  const shown = () =>
    plan
      .getScenes(project_id)
      .map(({ scene_number, heading, is_omitted }) =>
        [scene_number, heading, is_omitted && 'omitted'].filter(Boolean).join(' '),
      )
  // Twelve times the same word gives a scene enough text to be recognised by when its number and
  // position change.
  const words = (word: string) => Array(12).fill(word).join(' ')
  const first = `1 INT. ATTIC - DAY 1\n\n${words('dust')}\n\n2 INT. HALL - DAY 2\n\n${words('rain')}\n\n3 EXT. PIER - DAY 3\n\n${words('fish')}`
  plan.importScript(project_id, script(first))
  const [attic, hall, pier] = plan.getScenes(project_id).map(({ id }) => id)
  // The hall gets a shot and will be dropped by the next script; the attic, dropped too, has none.
  // The pier keeps its text but for one word, and moves from 3 to 1.
  shot(hall ?? '')
  shot(pier ?? '', { action_description: 'boat' })
  const second = `1 EXT. PIER - DAY 1\n\n${words('fish')} swim\n\n2 INT. CELLAR - DAY 2\n\n${words('coal')}`
  plan.importScript(project_id, script(second), { description: 'Import script' })
  // The attic is deleted, and the hall stays as omitted because of its shot. The pier counts as
  // the same scene in spite of its new number, and the cellar is new.
  expect(shown()).toEqual(['2 INT. HALL - DAY omitted', '1 EXT. PIER - DAY', '2 INT. CELLAR - DAY'])
  expect(plan.getScenes(project_id)[1]?.id).toBe(pier)
  // The shot of the pier follows its scene from 3 to 1, with its description.
  expect(numbers()).toEqual(['2/1', '1/1 boat'])
  expect(plan.getScripts(project_id).length).toBe(1)
  undo()
  expect(plan.getScenes(project_id).map(({ id }) => id)).toEqual([attic, hall, pier])
  plan.importScript(project_id, script(first))
  // Taking in the script that is already there changes nothing: no scene is doubled, and none is
  // omitted.
  expect(shown()).toEqual(['1 INT. ATTIC - DAY', '2 INT. HALL - DAY', '3 EXT. PIER - DAY'])
})

it('deletes dropped scenes on which only the application has worked', () => {
  const script = (text: string) => ({ episodeId: null, name: '', scenes: scenesIn(text) })
  const numbered = ['ATTIC', 'HALL', 'PIER'].map(
    (place, index) => `${index + 1} INT. ${place} - DAY ${index + 1}\n\nEBBA\nHere is the ${place}.`,
  )
  plan.importScript(project_id, script(numbered.join('\n\n')))
  const ebba = plan.addCharacter({ project_id, name: 'Ebba' }).id
  const found = plan.getScenes(project_id)
  // Casts the one who speaks in each scene, which says no more than the script does.
  for (const { id } of found) plan.updateScene(id, { cast_ids: [ebba] })
  // Makes the shot that stands for a whole scene, one for each, in the order of the scenes. The
  // second is the hall.
  const [, hall] = plan.addShots(found.map(sceneShotOf))
  plan.updateShot(hall?.id ?? '', { shoot_day: 2 })
  plan.importScript(project_id, script('1 EXT. SEA - NIGHT 1\n\nPIET\nNothing else.'))
  expect(plan.getScenes(project_id).map(({ heading }) => heading)).toEqual([
    'EXT. SEA - NIGHT',
    'INT. HALL - DAY',
  ])
})

it('follows with the cast of a scene whom a new version of the script writes in or out, and leaves what people have changed', () => {
  // A name in capitals above a line of speech is what the parser takes as a speaking part.
  const speaks = (name: string) => `\n\n${name}\nGood morning to all of you.`
  // The room number in the heading follows the position, so scene n of one version is compared
  // with scene n of the next.
  const take = (...bodies: string[]) => {
    const text = bodies.map((body, index) => `${index + 1} INT. ROOM ${index} - DAY ${index + 1}${body}`)
    plan.importScript(project_id, { episodeId: null, name: '', scenes: scenesIn(text.join('\n\n')) })
  }
  const cast = () => plan.getScenes(project_id).map(({ cast_ids = [] }) => cast_ids)
  take(speaks('EBBA'), speaks('EBBA'))
  const [ebba, piet] = ['Ebba', 'Piet'].map((name) => plan.addCharacter({ project_id, name }).id)
  take(speaks('EBBA'), speaks('EBBA'), speaks('PIET'))
  expect(cast()).toEqual([[], [], []]) // nobody casts by scenes yet
  plan.updateScene(plan.getScenes(project_id)[0]?.id ?? '', { cast_ids: [ebba ?? ''] })
  // Piet gets lines in the first scene and joins its cast. The second has new text but the same
  // speaker, so its empty cast stays. The third is unchanged, and the fourth is new and is cast
  // from its speakers.
  take(speaks('EBBA') + speaks('PIET'), `${speaks('EBBA')}\nAnd to you.`, speaks('PIET'), speaks('PIET'))
  expect(cast()).toEqual([[ebba, piet], [], [], [piet]])
  const lotte = plan.addCharacter({ project_id, name: 'Lotte' }).id
  // Lotte does not speak in this scene; somebody has added her by hand. The next versions must not
  // remove her.
  plan.updateScene(plan.getScenes(project_id)[3]?.id ?? '', { cast_ids: [piet ?? '', lotte] })
  const same = [`${speaks('EBBA')}\nAnd to you.`, speaks('PIET')]
  take(speaks('EBBA') + speaks('PIET'), ...same, speaks('EBBA'))
  // In the last scene Piet's lines went to Ebba. He still speaks in other scenes, so he counts as
  // written out of this one and is replaced, while Lotte stays.
  expect(cast()).toEqual([[ebba, piet], [], [], [lotte, ebba]])
  // Piet has no lines in the first scene any more, but the action still names him, so he is needed
  // on the set and stays in the cast.
  take(`${speaks('EBBA')}\n\nPiet sleeps.`, ...same, speaks('EBBA'))
  expect(cast()[0]).toEqual([ebba, piet])
  take(`${speaks('IDA')}\n\nPiet sleeps.`, `${speaks('IDA')}\nAnd to you.`, speaks('PIET'), speaks('IDA'))
  expect(cast()[0]).toEqual([ebba, piet]) // Ebba has another name now, and her actor still comes
  const ida = plan.addCharacter({ project_id, name: 'Ida' }).id
  plan.updateScene(plan.getScenes(project_id)[3]?.id ?? '', { cast_ids: [ida] })
  const friday = `${speaks('PIET')}\nSee you on Friday.`
  // The same renaming again, from Ida to Nora. A search for the letters "ida" would find them in
  // "Friday", take Ida for somebody who still appears elsewhere, and drop her from the last scene.
  take(`${speaks('NORA')}\n\nPiet sleeps.`, `${speaks('NORA')}\nAnd to you.`, friday, speaks('NORA'))
  expect(cast()[3]).toEqual([ida]) // no word but "Friday" still has her name
})

it('names the shot that stands for a scene as its heading says now, unless somebody has planned it', () => {
  const text = (time: string) =>
    ['ATTIC', 'HALL']
      .map((place, index) => `${index + 1} INT. ${place} - ${time}\n\n${place} dust.`)
      .join('\n\n')
  const take = (time: string) =>
    plan.importScript(project_id, { episodeId: null, name: '', scenes: scenesIn(text(time)) })
  take('DAY')
  const [attic, hall] = plan.addShots(plan.getScenes(project_id).map(sceneShotOf))
  // A shooting day alone does not make the description somebody's own, so this shot still follows
  // its heading.
  plan.updateShot(attic?.id ?? '', { shoot_day: 2 })
  // A camera movement does count as planning. The shot keeps "DAY" although its scene is now at
  // night.
  plan.updateShot(hall?.id ?? '', { movement: 'Dolly' })
  take('NIGHT')
  expect(numbers()).toEqual(['1/1 INT. ATTIC - NIGHT', '2/1 INT. HALL - DAY'])
  plan.updateScene(attic?.scene_id ?? '', { scene_number: '1A', heading: 'INT. CELLAR' })
  // An edit by hand has the same effect as a new script: both the number and the heading reach the
  // shot.
  expect(numbers()[0]).toBe('1A/1 INT. CELLAR')
})

it('compares a script with the scenes of its episode alone', () => {
  const text = (place: string) => `1 INT. ${place} - DAY 1\n\n${Array(12).fill(place).join(' ')}`
  const scenesOf = (place: string) => scenesIn(text(place))
  scene('1')
  // The first episode takes the scene that was there, so the pilot has one scene before any script
  // comes.
  const [pilot, second] = [1, 2].map((number) => plan.addEpisode(project_id, number, '').id)
  plan.importScript(project_id, { episodeId: second ?? null, name: '', scenes: scenesOf('PIER') })
  expect(plan.findEpisodeOfScript(project_id, scenesOf('PIER'))).toBe(second)
  // Against the pilot, its own scene is missing from the script and counts as removed. The pier
  // belongs to the second episode and must not be counted, which would make two.
  expect(plan.compareScript(project_id, pilot ?? null, scenesOf('PIER')).removed).toHaveLength(1)
  plan.importScript(project_id, { episodeId: null, name: '', scenes: scenesOf('ATTIC') })
  // A script without an episode is compared with scenes in no episode. There are none, so it adds
  // one and drops neither of the others.
  expect(plan.getScenes(project_id)).toHaveLength(3)
})

it('has a script once that two people take in apart from each other', () => {
  // The first two scenes are alike in every word and have no numbers, the hardest case for ids
  // that have to differ and yet come out the same again.
  const texts = ['PIER', 'PIER', 'ATTIC'].map((place) => `INT. ${place} - DAY\n\nEBBA\nHere.`)
  const begin = () => {
    const episode = plan.addEpisode(project_id, 1, 'Pilot')
    plan.importScript(project_id, { episodeId: episode.id, name: '', scenes: scenesIn(texts.join('\n\n')) })
    return [episode, ...plan.getScenes(project_id), ...plan.getScripts(project_id)].map(({ id }) => id)
  }
  const here = begin()
  // One episode, three scenes and one script make five ids. The two equal scenes must not fall
  // together.
  expect(new Set(here).size).toBe(5)
  // Undoes step after step until there is none left, so that the second run starts from the same
  // state.
  while (undo());
  // Random ids would differ here. As they are the same, two devices that take in one script write
  // the same records instead of two sets.
  expect(begin()).toEqual(here) // as on another device
})

it('tells a call sheet what is shot on its day, and who is needed', () => {
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: {
      prepPeriods: [],
      returnDays: [],
      shootingPeriods: [{ start: '2026-02-02', end: '2026-02-03', locationId: 'shed' }],
    },
    productionHub: { shootLocations: [{ id: 'shed', name: 'Boat shed' }] },
  }))
  const [ebba, piet] = ['Ebba', 'Piet'].map((name) => plan.addCharacter({ project_id, name }).id)
  const one = scene('1')
  // The 45 minutes for lighting are what the early calls below are reckoned from.
  plan.updateScene(one, { cast_ids: [ebba ?? ''], setup_time_lighting_mins: 45 })
  const first = shot(one, { shoot_day: 2, expected_duration_secs: 600 })
  plan.addSubshot(first)
  // An omitted shot must bring neither its scene nor its cast onto the call sheet, so Piet is not
  // needed.
  shot(scene('2'), { shoot_day: 2, cast_ids: [piet ?? ''], shot_status: 'omitted' })
  const project = { id: project_id }
  // The period begins on 2 February, so shooting day 2 is the 3rd. The rest is checked to be
  // empty, as the second scene has no shot left for that day.
  const [day, ...rest] = plan.getScenesForDate(project, '2026-02-03')
  expect(rest).toEqual([])
  expect(day).toMatchObject({ sceneNumber: '1', castNames: ['Ebba'], location: 'Boat shed' })
  // The sub-shot belongs to its parent and is not listed as a shot of its own.
  expect(day?.shots).toHaveLength(1)
  expect(plan.getRequiredCastForDate(project, '2026-02-03').map(({ name }) => name)).toEqual(['Ebba'])
  expect(plan.getScenesForDate(project, '2026-02-02')).toEqual([])
  // 08:00 less 45 minutes is 07:15, also when the hour has one digit. A call that is no time gives
  // no early calls.
  const early = ['08:00', '8:00', 'TBA'].map((call) => plan.getEarlyCalls(project, '2026-02-03', call))
  expect(early).toEqual([[['light', '07:15']], [['light', '07:15']], []])
})

/**
 * Start and end are days of February 2026, written as one digit. The id may be missing, as some
 * periods have none.
 */
type Period = [start: number, end: number, id?: string]
/**
 * Makes a period of one day for each date, with an id by its place in the list. A date that
 * changes at the same place is therefore the same period, moved.
 */
const schedule = (...starts: string[]) => ({
  prepPeriods: [],
  returnDays: [],
  shootingPeriods: starts.map((start, place) => ({ id: `day ${place}`, start, end: start })),
})
const move = (...starts: string[]) =>
  updateProject(project_id, (project) => ({ ...project, shootSchedule: schedule(...starts) }))
const on = (date: string) =>
  plan.getScenesForDate({ id: project_id }, date).map(({ sceneNumber }) => sceneNumber)

it('takes the scenes along when a shooting day moves past others, and back in the same step', () => {
  move('2026-02-02', '2026-02-03')
  shot(scene('1'), { shoot_day: 1 })
  shot(scene('2'), { shoot_day: 2 })
  move('2026-02-05', '2026-02-03')
  // "day 0" jumps over "day 1", so it turns from shooting day 1 into 2. The scenes have to change
  // their numbers to stay with their periods.
  expect([on('2026-02-03'), on('2026-02-05')]).toEqual([['2'], ['1']])
  // One undo takes back the schedule together with the days of the shots. With the schedule alone,
  // the scenes would end up on each other's dates.
  undo()
  expect([on('2026-02-02'), on('2026-02-03')]).toEqual([['1'], ['2']])
  // On by a day, one after the other: each stands on top of the next one for a moment.
  move('2026-02-02', '2026-02-03', '2026-02-04')
  shot(scene('3'), { shoot_day: 3 })
  // Two periods share 3 February now, and the next line moves the clash to the 4th. If shots were
  // told apart by date alone, those of both days would merge here and could not be separated
  // again.
  move('2026-02-03', '2026-02-03', '2026-02-04')
  move('2026-02-03', '2026-02-04', '2026-02-04')
  move('2026-02-03', '2026-02-04', '2026-02-05')
  expect(['03', '04', '05'].map((day) => on(`2026-02-${day}`))).toEqual([['1'], ['2'], ['3']])
})

it('finds the day again on which a shot was put while somebody else has moved it', () => {
  // Set before followDays is called, so that the timers it depends on can be run by hand below.
  vi.useFakeTimers()
  followDays()
  move('2026-02-02', '2026-02-03')
  const id = shot(scene('1'), { shoot_day: 1 })
  const before = findProject(project_id) as Project
  const after = { ...before, shootSchedule: schedule('2026-02-05', '2026-02-03') }
  // Hands the change in as one that was received. It does not pass through updateProject, so the
  // shots have to be put right by followDays.
  receivedRecords.commit([{ key: 'projects', id: project_id, before, after }])
  vi.runAllTimers()
  vi.useRealTimers()
  expect(on('2026-02-05')).toEqual(['1'])

  // Put on the other day here, while its first one only got another number there.
  const common = { ...plan.findShot(project_id, id), shoot_day: 1, _day: '1 0 day 0' }
  // The text in _day begins with the number of the shooting day and ends with the id of its
  // period. It tells a shot that was put on another day from one whose day was merely renumbered.
  const put = { shoot_day: 2, _day: '2 0 day 1' }
  // Another number but still the period "day 0": the shot itself has not been moved.
  const numbered = { shoot_day: 3, _day: '3 0 day 0' }
  // Or went with that one, which was taken out of its week. Nobody has edited it there.
  const edited = { ...put, updated_at: '2026-02-01T12:00:00Z' }
  const takenAlong = { shoot_day: 2, _day: '2 0 new' }
  // Each pair is merged both ways round, since two devices see the same conflict from opposite
  // sides and have to reach the same record.
  for (const [mine, theirs] of [
    [put, numbered],
    [numbered, put],
    [edited, takenAlong],
    [takenAlong, edited],
  ]) {
    // The choice of a person wins over a number that merely followed the schedule, and nothing is
    // reported as refused.
    expect(
      mergeVersions(shots, { common, mine: { ...common, ...mine }, theirs: { ...common, ...theirs } }),
    ).toMatchObject({ record: put, refused: [] })
  }
})

// Each row has the periods before and after and the date where shooting day 3 should be found. For
// the week from 2 to 5, day 3 is the 4th. If the 4th is taken out and the 7th is new, the shot
// goes to the 7th; if the 3rd is taken out instead, the 4th is still there and the shot stays, now
// as day 2. In the row with two units, the 4th belongs to both, and the shot stays with the main
// one.
it.each<[string, Period[], Period[], string]>([
  [
    'which comes earlier now, as another one is gone',
    [
      [2, 2, 'a'],
      [3, 3, 'b'],
      [4, 4, 'c'],
    ],
    [
      [2, 2, 'a'],
      [4, 4, 'c'],
    ],
    '2026-02-04',
  ],
  [
    'of the main unit, whose period has no id, as the second one leaves it',
    [
      [2, 4],
      [4, 4, 'second'],
    ],
    [
      [2, 4],
      [9, 9, 'second'],
    ],
    '2026-02-04',
  ],
  [
    'also of the period that was typed first, which has no id',
    [[2, 4]],
    [
      [2, 4],
      [1, 1, 'new'],
    ],
    '2026-02-04',
  ],
  [
    'that is taken out of its week',
    [[2, 5, 'a']],
    [
      [2, 3, 'a'],
      [5, 5, 'b'],
      [7, 7, 'c'],
    ],
    '2026-02-07',
  ],
  [
    'when the one before is taken out of their week',
    [[2, 5, 'a']],
    [
      [2, 2, 'a'],
      [4, 5, 'b'],
      [7, 7, 'c'],
    ],
    '2026-02-04',
  ],
])('leaves a shot on its day %s', (_name, before, after, expected) => {
  // Puts a zero before the digit, so the days have to lie between 1 and 9.
  const daysOf = (periods: Period[]) => ({
    ...schedule(),
    shootingPeriods: periods.map(([start, end, id]) => ({
      id,
      start: `2026-02-0${start}`,
      end: `2026-02-0${end}`,
    })),
  })
  updateProject(project_id, (project) => ({ ...project, shootSchedule: daysOf(before) }))
  shot(scene('1'), { shoot_day: 3 })
  // The note has the same day number as the shot, so both have to be led to the same date.
  const { id } = plan.addCharacter({ project_id, name: 'Ida', dayNotes: [{ day: 3, note: 'Wig' }] })
  const project = findProject(project_id) as Project
  vi.useFakeTimers()
  followDays()
  // Arrives as a received change, so the shot and the note are moved by what followDays does when
  // the timers run.
  receivedRecords.commit([
    { key: 'projects', id: project_id, before: project, after: { ...project, shootSchedule: daysOf(after) } },
  ])
  vi.runAllTimers()
  vi.useRealTimers()
  expect(on(expected)).toEqual(['1'])
  const notes = plan.getCharacters(project_id).find((one) => one.id === id)?.dayNotes
  // Looked up by date, not by number, because the number may have changed with the schedule.
  expect(notesOfDay(findProject(project_id) as Project, notes, expected)).toBe('Wig')
})

it('keeps the episodes of a series apart, from their scripts to the call sheet', () => {
  const [pilot = '', second = '', third, fourth = ''] = [1, 2, 3, 4].map(
    (number) => plan.addEpisode(project_id, number, '').id,
  )
  // Every episode has the scenes 11 to 13 with the same heading. The words of the action are all
  // that tells their scripts apart.
  const scriptOf = (words: string) =>
    scenesIn([11, 12, 13].map((number) => `${number} INT. BAR - DAY\n\n${words} ${number}.`).join('\n\n'))
  // The last one comes first, so its scenes have the first keys.
  plan.importScript(project_id, { episodeId: second, name: '', scenes: scriptOf('Rain') })
  plan.importScript(project_id, { episodeId: pilot, name: '', scenes: scriptOf('Snow') })
  const called = () => plan.getScenes(project_id).map(plan.getSceneNumbers(project_id)).join(' ')
  // The order goes by the episodes, not by when their scripts came. Numbers get the episode in
  // front, as 11 exists twice.
  expect(called()).toBe('1/11 1/12 1/13 2/11 2/12 2/13')
  plan.moveScene(plan.getScenes(project_id)[2]?.id ?? '', null)
  plan.addScenes(['1.14', 'S1E1/15'].map((scene_number) => ({ project_id, episode_id: pilot, scene_number })))
  // Scene 13 moves to the front of its own episode, not of the whole list. Numbers that already
  // name their episode, such as 1.14, get no second prefix.
  expect(called()).toBe('1/13 1/11 1/12 1.14 S1E1/15 2/11 2/12 2/13')

  const renumbered = scriptOf('Rain').map((one) => ({ ...one, scene_number: `${one.scene_number}A` }))
  // The numbers all differ, 11A instead of 11, so it is the text that finds the episode.
  expect(plan.findEpisodeOfScript(project_id, renumbered)).toBe(second)
  // An unknown script belongs to the first episode that has no scenes yet, which is the third. A
  // preferred episode changes this if it is empty itself, as the fourth; the second already has
  // another script.
  expect(plan.findEpisodeOfScript(project_id, scriptOf('Fog'))).toBe(third)
  expect(plan.findEpisodeOfScript(project_id, scriptOf('Fog'), second)).toBe(third)
  expect(plan.findEpisodeOfScript(project_id, scriptOf('Fog'), fourth)).toBe(fourth)
  for (const episode of ['4/', '4:', 'S1E4/']) {
    const named = scriptOf('Fog').map((one) => ({ ...one, scene_number: `${episode}${one.scene_number}` }))
    // An episode named in the scene numbers goes before the preferred one, in each of these
    // spellings.
    expect(plan.findEpisodeOfScript(project_id, named, second)).toBe(fourth)
  }
  // Episodes of one series may tell the same again.
  const recap = scriptOf('Rain').map((one) => ({ ...one, scene_number: `S1E4/${one.scene_number}` }))
  // The text is that of the second episode, but the numbers say 4, and they decide.
  expect(plan.findEpisodeOfScript(project_id, recap)).toBe(fourth)
  // A table of shots may have brought the scenes before there is a script.
  const listed = [11, 12, 13].map((number) => ({
    project_id,
    episode_id: fourth,
    scene_number: String(number),
    heading: 'INT. ATTIC - DAY',
  }))
  plan.addScenes(listed)
  const attic = scriptOf('Fog').map((one) => ({ ...one, heading: 'INT. ATTIC - DAY' }))
  // These scenes have no text, so numbers and headings together have to lead to the fourth
  // episode.
  expect(plan.findEpisodeOfScript(project_id, attic)).toBe(fourth)
  plan.importScript(project_id, { episodeId: third ?? '', name: '', scenes: scriptOf('Storm') })
  const sixth = scriptOf('Frost').map((one) => ({ ...one, scene_number: `S1E6/${one.scene_number}` }))
  expect(plan.findEpisodeOfScript(project_id, sixth, second)).toBe(null) // nobody has added that episode yet
  // The last two episodes go with their scenes, so that the list below consists of the first two
  // alone.
  plan.deleteEpisode(third ?? '', 'delete-all')
  plan.deleteEpisode(fourth, 'delete-all')

  // Picks from the order reached above: 1/13 is skipped, then come 1/11 and 1/12, 1.14 is skipped,
  // and S1E1/15 is the one to be omitted.
  const [, bar, street, , dropped] = plan.getScenes(project_id).map(({ id }) => id)
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: {
      prepPeriods: [],
      returnDays: [],
      shootingPeriods: [{ start: '2026-02-02', end: '2026-02-03', locationId: 'shed' }],
    },
    productionHub: {
      shootLocations: [
        { id: 'shed', name: 'Boat shed' },
        { id: 'pier', name: 'Pier', sceneIds: [street ?? ''] },
      ],
    },
  }))
  for (const id of [bar, street, dropped]) shot(id ?? '', { shoot_day: 1 })
  plan.updateScene(dropped ?? '', { is_omitted: true })
  const day = plan.getScenesForDate({ id: project_id }, '2026-02-02')
  // The first scene has no place of its own and takes that of the day. The second is linked to the
  // pier, which goes before it. The omitted scene is missing although its shot has a day.
  expect(day.map(({ sceneNumber, location }) => `${sceneNumber} ${location}`)).toEqual([
    '1/11 Boat shed',
    '1/12 Pier',
  ])
})

// Each row gives the place of the day and the status of the shed and of the pier, both linked to
// the scene. The shed lies in the shipyard, so a day at the yard picks it even over the confirmed
// pier. If one is rejected and the other a backup, the scene falls back to the place of the day.
it.each([
  ['the rejected one stays out', 'quay', ['rejected', 'option'], 'Pier'],
  ['the confirmed one counts', 'quay', ['option', 'confirmed'], 'Pier'],
  ['that of the day counts', 'shed', ['option', 'confirmed'], 'Boat shed'],
  ['a set at that of the day counts', 'yard', ['option', 'confirmed'], 'Boat shed'],
  ['none is left', 'quay', ['rejected', 'backup'], 'Quay'],
])('finds where a scene is shot that has several scouted places: %s', (_, locationId, statuses, place) => {
  const [bar = ''] = plan.addScenes([{ project_id, scene_number: '1' }]).map(({ id }) => id)
  shot(bar, { shoot_day: 1 })
  const [shed = '', pier = ''] = statuses
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: {
      prepPeriods: [],
      returnDays: [],
      shootingPeriods: [{ start: '2026-02-02', end: '2026-02-02', locationId }],
    },
    productionHub: {
      shootLocations: [
        { id: 'quay', name: 'Quay' },
        { id: 'yard', name: 'Shipyard' },
        { id: 'shed', name: 'Boat shed', parentId: 'yard', status: shed, sceneIds: [bar] },
        { id: 'pier', name: 'Pier', status: pier, sceneIds: [bar] },
      ],
    },
  }))
  const [scene] = plan.getScenesForDate({ id: project_id }, '2026-02-02')
  expect(scene?.location).toBe(place)
})

// Words for inside, outside and the time of day are left out in English and German, before or
// behind the name. The rest has to be the whole name: "PIER BAR" is not the pier, and the scene
// goes to the primary place.
it.each([
  ['EXT. PIER - NIGHT', 'Pier'],
  ['Pier', 'Pier'],
  ['AUSSEN PIER - NACHT', 'Pier'],
  ['PIER AUSSEN/NACHT', 'Pier'],
  ['INT. PIER BAR - NIGHT', 'Boat shed'],
  ['EXT. QUAY - DAY', 'Boat shed'], // rejected
])('takes a scene that nobody has linked to the place that it names: %s', (heading, place) => {
  const [scene = ''] = plan.addScenes([{ project_id, scene_number: '1', heading }]).map(({ id }) => id)
  shot(scene, { shoot_day: 1 })
  // The period has no place of its own and an empty end, and still counts as one shooting day.
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: { prepPeriods: [], returnDays: [], shootingPeriods: [{ start: '2026-02-02', end: '' }] },
    productionHub: {
      shootLocations: [
        { id: 'shed', name: 'Boat shed', isPrimary: true },
        { id: 'pier', name: 'Pier' },
        { id: 'quay', name: 'Quay', status: 'rejected' },
      ],
    },
  }))
  expect(plan.getScenesForDate({ id: project_id }, '2026-02-02')[0]?.location).toBe(place)
})

it('lists scenes that are in no episode behind the others, those of one deleted episode after the other', () => {
  const scriptOf = (words: string) =>
    scenesIn([1, 2].map((number) => `${number} INT. BAR - DAY\n\n${words} ${number}.`).join('\n\n'))
  const episodes = ['Snow', 'Rain', 'Fog'].map((words, index) => {
    const { id } = plan.addEpisode(project_id, index + 1, '')
    plan.importScript(project_id, { episodeId: id, name: '', scenes: scriptOf(words) })
    return id
  })
  // Adds the word from the text to each number, as "1" and "2" occur in every episode and would
  // not show which scene is meant.
  const called = () => {
    const numberOf = plan.getSceneNumbers(project_id)
    return plan
      .getScenes(project_id)
      .map((scene) => `${numberOf(scene)} ${scene.body_text?.match(/Snow|Rain|Fog/)}`)
      .join(', ')
  }
  // Without "delete-all" the scenes stay and are in no episode from then on.
  plan.deleteEpisode(episodes[0] ?? '')
  plan.deleteEpisode(episodes[1] ?? '')
  // The third episode comes first with its prefix. The others have bare numbers, and the two of
  // each deleted episode stay together instead of being mixed as 1, 1, 2, 2.
  expect(called()).toBe('3/1 Fog, 3/2 Fog, 1 Snow, 2 Snow, 1 Rain, 2 Rain')
})

it('keeps the notes of a character with their day when the days move', () => {
  // Hides the helper of the same name. Here the date is the id, so a day that is put in front does
  // not change the ids of the others.
  const schedule = (...starts: string[]) => ({
    prepPeriods: [],
    shootingPeriods: starts.map((start) => ({ id: start, start, end: start })),
    returnDays: [],
  })
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: schedule('2027-03-02', '2027-03-04'),
  }))
  const { id: character } = plan.addCharacter({
    project_id,
    name: 'Mara',
    dayNotes: [{ day: 2, note: 'Wet hair' }],
  })
  const scene_id = scene('1')
  plan.updateScene(scene_id, { cast_ids: [character] })
  shot(scene_id, { shoot_day: 2 })
  const noteOn = (date: string) => plan.getRequiredCastForDate({ id: project_id }, date)[0]?.note
  // On the first day there is no shot, so nobody is needed and there is no note.
  expect([noteOn('2027-03-02'), noteOn('2027-03-04')]).toEqual([undefined, 'Wet hair'])
  updateProject(project_id, (project) => ({
    ...project,
    shootSchedule: schedule('2027-03-01', '2027-03-02', '2027-03-04'),
  }))
  // The new first day makes 4 March the third shooting day. The note, written for day 2, must not
  // slip to 2 March.
  expect(noteOn('2027-03-04')).toBe('Wet hair')
})

it('gives each camera of a set-up its shot, each mark a sub-shot, and takes all back at once', async () => {
  await loadRecords(floorPlans)
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const setup = planSetups.find(({ id }) => id === 'corridor')
  if (!setup) throw new Error('The corridor is gone')
  // The set-up brings more than cameras; the rest is filtered out, as addPlanCameras makes a shot
  // for what it is given.
  const cameras = buildCoverage(setup, 50).filter(({ type }) => type === 'camera')
  let id = ''
  // The plan, its camera and both shots are made inside one step. Apart from each other they would
  // need several undos.
  inOneStep(
    () => {
      id = plan.addFloorPlan({ project_id, name: 'Corridor', scene_ids: [one] }).id
      plan.addPlanCameras(id, cameras)
    },
    { description: 'Set up' },
  )
  const [camera] = plan.getFloorPlanNodes(id)
  const [parent, mark] = plan.getShots(project_id)
  expect(numbers()).toEqual(['1/1', '1/1.1'])
  expect(camera?.linked_shot_id).toBe(parent?.id)
  // The link to the sub-shot is kept in the keyframe, while the camera itself links to the parent.
  expect(camera?.properties.keyframes).toMatchObject([{ linked_subshot_id: mark?.id, x: 210 }])
  undo()
  expect([numbers(), plan.getFloorPlans(project_id), plan.getFloorPlanNodes(id)]).toEqual([[], [], []])
})

it('takes the shot of a camera into the scene of its plan, and drops it for one that was there if nobody has planned it', async () => {
  await loadRecords(floorPlans)
  await loadRecords(floorPlanNodes)
  const one = scene('1')
  const wanted = shot(one, { action_description: 'Window' })
  const planId = plan.addFloorPlan({ project_id, name: 'Kitchen' }).id
  const place = () => {
    const draft = { type: 'camera', label: '', x: 0, y: 0, rotation: 0, properties: {} } as const
    return plan.addPlanCameras(planId, [draft])[0]?.id ?? ''
  }
  const camera = place()
  // The plan has no scene yet, so the shot of its camera has none either and shows no scene
  // number.
  expect(numbers()).toEqual(['1/1 Window', '/1'])
  plan.linkPlanScenes(planId, [one])
  // The shot moves into the scene and takes the next number there, behind the one that was planned
  // first.
  expect(numbers()).toEqual(['1/1 Window', '1/2'])
  plan.linkPlanCamera(camera, wanted)
  // The shot that came with the camera had nothing in it, so it is dropped once the camera shows
  // another one.
  expect(numbers()).toEqual(['1/1 Window'])
  const planned = place()
  // The plan has a scene now, so the new camera's shot is at index 1 of that scene. Its
  // description makes it somebody's work, and it has to outlast the new link.
  plan.updateShot(plan.getShots(project_id)[1]?.id ?? '', { action_description: 'Door' })
  plan.linkPlanCamera(planned, wanted)
  expect(numbers()).toEqual(['1/1 Window', '1/2 Door'])
})

it('keeps the scenes of an episode that gets another number, also older ones that know it by its number alone', () => {
  const [one, two] = [1, 2].map((number) => plan.addEpisode(project_id, number, ''))
  // These scenes have the number of an episode but no id of one, so a change of numbers could
  // carry them into the wrong episode.
  plan.addScenes(
    [1, 2].map((episode_number) => ({ project_id, scene_number: `${episode_number}`, episode_number })),
  )
  const inEpisodes = () =>
    [one, two].map((episode) =>
      plan.scenesOfEpisode(project_id, episode?.id ?? '').map(({ scene_number }) => scene_number),
    )
  expect(inEpisodes()).toEqual([['1'], ['2']])
  plan.updateEpisode(one?.id ?? '', { number: 3 })
  // The second episode takes over the number that the first one had until just now. Scene 1 must
  // not slip into it, though it was known by that number.
  plan.updateEpisode(two?.id ?? '', { number: 1 })
  expect(inEpisodes()).toEqual([['1'], ['2']])
})
