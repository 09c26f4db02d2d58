import { groupBy } from '@common/groupBy'
import { shootDayAt } from '@/data/camera-logs'
import {
  findRedundantSceneChangeBlocks,
  keysAfter,
  type NumberFormat,
  nextSubshot,
  numbersAfterEdit,
  parentIdOf,
  renumberShots,
  repairKeys,
  sceneFinder,
  settleDoubledNumbers,
  withParentKey,
} from '@/data/preproduction'
import { isShot } from '@/data/preproduction/schedule'
import { listShootingDays, readDayMarks } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { type Shot, shots } from '@/data/records/shots'
import { translate } from '@/i18n'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, getRecord, inOneStep, patchRecords, type Step } from '../records'
import { findShot, getScenes, getShots } from './parts'

/** What a new shot says of itself; the rest follows from its place. */
export type ShotFields = Partial<Shot> & Pick<Shot, 'project_id'>
export type ShotPatch = Partial<Omit<Shot, 'id' | 'project_id'>>

/** Where shots go: right after a certain one, or before all others. */
export interface ShotPlace {
  after: string | null
}

export const shotFormatOf = (projectId: string): NumberFormat =>
  getRecord(projects, projectId)?.settings?.shotNumberFormat ?? 'numeric'

const write = (patches: ReadonlyMap<string, ShotPatch>, keepEditTime = false): void =>
  patchRecords(shots, patches, { keepEditTime })

/**
 * The numbers follow the order, as long as no slate carries them. Shots that came from another scene get a free one there,
 * in the same step: what is repaired later would stay when they are taken back.
 */
function followOrder(projectId: string, arrived?: Iterable<string>): void {
  const format = shotFormatOf(projectId)
  const numbers = numbersAfterEdit(getShots(projectId), format)
  write(new Map(numbers.map(({ id, changes }) => [id, changes])), true)
  if (!arrived) return
  const settled = settleDoubledNumbers(getShots(projectId), format, new Set(arrived))
  write(new Map(settled.map(({ id, changes }) => [id, changes])), true)
}

/**
 * Gives all shots new keys where the old ones no longer order them, and other numbers where two have the same one. Nobody did
 * that, so there is nothing to undo.
 */
export function repairShotOrder(projectId: string, isForced = false): void {
  inOneStep(
    () => {
      const keys = repairKeys(getShots(projectId), isForced)
      write(new Map(keys.map(({ id, sort_index }) => [id, { sort_index }])), true)
      const numbers = settleDoubledNumbers(getShots(projectId), shotFormatOf(projectId))
      write(new Map(numbers.map(({ id, changes }) => [id, changes])), true)
    },
    { isAutomatic: true },
  )
}

function keysFor(
  projectId: string,
  after: string | null,
  count: number,
  moved?: ReadonlySet<string>,
): string[] {
  const find = () => {
    const all = getShots(projectId)
    const previous = all.find(({ id }) => id === after)
    const parent = previous && all.find(({ id }) => id === parentIdOf(previous))
    return keysAfter(all, (parent ?? previous)?.sort_index, count, moved)
  }
  const keys = find()
  if (keys) return keys
  repairShotOrder(projectId, true)
  return find() ?? []
}

/** The last shot of the scene, or else of the project: new ones come after it. */
function lastOf(projectId: string, { scene_id, scene_number }: Partial<Shot>): string | null {
  const all = getShots(projectId)
  const inScene = all.findLast((shot) =>
    scene_id ? shot.scene_id === scene_id : scene_number && shot.scene_number === scene_number,
  )
  return (inScene ?? all.at(-1))?.id ?? null
}

/** A shot names its scene by id, and carries a copy of the number. */
function withScene<T extends Partial<Shot>>(sceneOf: ReturnType<typeof sceneFinder>, fields: T): T {
  if (!('scene_id' in fields || 'scene_number' in fields)) return fields
  const scene = sceneOf({
    scene_id: fields.scene_id ?? null,
    scene_number: fields.scene_number ?? '',
  })
  return {
    ...fields,
    scene_id: scene?.id ?? null,
    scene_number: scene?.scene_number ?? fields.scene_number ?? '',
  }
}

/** Notes which day a number means: others may be moving it just now. */
function dayMarker(projectId: string) {
  let marks: ReturnType<typeof readDayMarks> | undefined
  return <T extends Partial<Shot>>(fields: T): T => {
    const project = fields.shoot_day && getRecord(projects, projectId)
    if (!project) return fields
    marks ??= readDayMarks(project)
    return { ...fields, _day: marks.markFor(Number(fields.shoot_day)) }
  }
}

/**
 * Finds the day on which all of a scene is planned: what is added to it is shot then, too, or the day would seem shorter
 * with each shot. None where the scene is split, waits for its day in part, or was begun: a pickup is still to be planned.
 */
function sceneDays(projectId: string) {
  const byScene = groupBy(getShots(projectId).filter(isShot), ({ scene_id }) => scene_id)
  const project = getRecord(projects, projectId)
  const dates = listShootingDays(project)
  const today = shootDayAt(project?.cameraLogs)
  return ({ scene_id }: Partial<Shot>): number | null => {
    const others = (scene_id && byScene.get(scene_id)) || []
    const [day, ...more] = new Set(others.map(({ shoot_day }) => shoot_day))
    if (!day || more.length) return null
    const isBegun = others.some(({ shot_status }) => shot_status === 'completed')
    return isBegun || (dates[day - 1] ?? today) < today ? null : day
  }
}

/** Adds shots one behind the other; without a place at the end of their scene. */
export function addShots(fields: readonly ShotFields[], place?: ShotPlace, step?: Step): Shot[] {
  const [first] = fields
  if (!first) return []
  const projectId = first.project_id
  const missing = fields.filter(({ sort_index }) => !sort_index)
  const keys = keysFor(projectId, place ? place.after : lastOf(projectId, first), missing.length)
  const sceneOf = sceneFinder(getScenes(projectId))
  const withDayMark = dayMarker(projectId)
  const dayOf = sceneDays(projectId)
  const added: Shot[] = []
  inOneStep(() => {
    for (const given of fields) {
      const placed = withScene(sceneOf, given)
      added.push(
        addRecord(shots, {
          scene_number: '',
          shot_number: '',
          created_at: nowIso(),
          ...withDayMark({ shoot_day: dayOf(placed), ...placed }),
          sort_index: given.sort_index || keys.shift() || '',
        }),
      )
    }
    followOrder(projectId)
  }, step)
  return added.map((shot) => findShot(projectId, shot.id) ?? shot)
}

export const addShot = (fields: ShotFields, step?: Step): Shot =>
  addShots([fields], undefined, step)[0] as Shot

/** Fields of a parent that its sub-shots share. */
const shared = ['scene_id', 'scene_number', 'shoot_day', '_day'] as const

/** Answers the patch of a shot together with what follows from it for its status and for its sub-shots. */
function patcher(projectId: string) {
  const sceneOf = sceneFinder(getScenes(projectId))
  const withDayMark = dayMarker(projectId)
  const followers = groupBy(getShots(projectId), (shot) => parentIdOf(shot))
  return (shot: Shot, patch: ShotPatch): [string, ShotPatch][] => {
    const full: ShotPatch = withDayMark(withScene(sceneOf, patch))
    if (patch.shot_status && patch.shot_status !== shot.shot_status)
      full.completed_at = patch.shot_status === 'completed' ? nowIso() : undefined
    const { sort_index } = full
    const common = Object.fromEntries(
      shared.flatMap((field) => (field in full ? [[field, full[field]]] : [])),
    )
    const isPlace = sort_index || Object.keys(common).length > 0
    return [
      [shot.id, full],
      ...((isPlace && followers.get(shot.id)) || []).map((follower): [string, ShotPatch] => [
        follower.id,
        { ...common, ...(sort_index && { sort_index: withParentKey(follower.sort_index, sort_index) }) },
      ]),
    ]
  }
}

/** Changes the same fields of several shots, or of each what a function answers. */
export function updateShots(
  ids: readonly string[],
  patch: ShotPatch | ((shot: Shot) => ShotPatch),
  step?: Step,
): void {
  const patchOf = typeof patch === 'function' ? patch : () => patch
  inOneStep(() => {
    const chosen = ids.flatMap((id) => getRecord(shots, id) ?? [])
    for (const [projectId, ofProject] of groupBy(chosen, ({ project_id }) => project_id)) {
      const patchesFor = patcher(projectId)
      const patches = ofProject.map((shot) => [shot, patchOf(shot)] as const)
      write(new Map(patches.flatMap(([shot, fields]) => patchesFor(shot, fields))))
      const placed = patches.flatMap(([{ id }, fields]) =>
        'scene_id' in fields || 'scene_number' in fields ? id : [],
      )
      if (placed.length) followOrder(projectId, placed)
    }
  }, step)
}

/** Changes one field of a shot, or several. */
export function updateShot<Field extends keyof ShotPatch>(
  id: string,
  field: Field,
  value: ShotPatch[Field],
): void
export function updateShot(id: string, patch: ShotPatch, step?: Step): void
export function updateShot(id: string, change: ShotPatch | keyof ShotPatch, rest?: unknown): void {
  if (typeof change === 'string') {
    const description = translate('preproduction.shot.edit', 'Edit shot')
    updateShots([id], { [change]: rest }, { description })
  } else updateShots([id], change, rest as Step | undefined)
}

/**
 * Puts shots behind another one, with their sub-shots; a day or a scene comes with the place. In the shot list the
 * numbers follow. In the schedule they stay.
 */
export function moveShots(
  projectId: string,
  ids: readonly string[],
  { after, keepNumbers, ...patch }: ShotPlace & ShotPatch & { keepNumbers?: boolean },
  step?: Step,
): void {
  const all = getShots(projectId)
  const chosen = new Set(ids)
  const moved = all.filter((shot) => chosen.has(shot.id) && !chosen.has(parentIdOf(shot) ?? ''))
  if (!moved.length) return
  const keys = keysFor(projectId, after, moved.length, new Set(moved.map(({ id }) => id)))
  inOneStep(() => {
    const blocks = new Set(
      'shoot_day' in patch ? moved.flatMap((shot) => findRedundantSceneChangeBlocks(shot, all)) : [],
    )
    const patchesFor = patcher(projectId)
    write(
      new Map([
        ...moved.flatMap((shot, index) => patchesFor(shot, { ...patch, sort_index: keys[index] ?? '' })),
        ...[...blocks].map(({ id }): [string, ShotPatch] => [id, { deleted: true }]),
      ]),
    )
    if (!keepNumbers) followOrder(projectId, 'scene_id' in patch ? ids : undefined)
  }, step)
}

/** Deletes shots with their sub-shots, and the scene changes that part nothing without them. */
export function deleteShots(ids: readonly string[], step?: Step): void {
  inOneStep(() => {
    const chosen = ids.flatMap((id) => getRecord(shots, id) ?? [])
    for (const [projectId, ofProject] of groupBy(chosen, ({ project_id }) => project_id)) {
      const all = getShots(projectId)
      const gone = new Set(ofProject.map(({ id }) => id))
      for (const shot of all) {
        if (gone.has(parentIdOf(shot) ?? '')) gone.add(shot.id)
      }
      for (const shot of ofProject) {
        if (shot.shoot_day) {
          for (const { id } of findRedundantSceneChangeBlocks(shot, all)) gone.add(id)
        }
      }
      write(new Map([...gone].map((id) => [id, { deleted: true }])))
      followOrder(projectId)
    }
  }, step)
}

/** The next camera position of a shot, such as 3.2. */
export function addSubshot(parentId: string, step?: Step): Shot | undefined {
  const parent = getRecord(shots, parentId)
  if (!parent) return undefined
  const fields = nextSubshot(parent, getShots(parent.project_id), shotFormatOf(parent.project_id))
  return addShot({ ...fields, id: generateId() }, step)
}

/** Numbers all shots anew, whatever slates say. */
export function renumberAllShots(projectId: string, step?: Step): number {
  const numbers = renumberShots(getShots(projectId), shotFormatOf(projectId))
  inOneStep(() => write(new Map(numbers.map(({ id, changes }) => [id, changes])), true), step)
  return numbers.length
}
