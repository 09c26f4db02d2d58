/*
 * Reads a project's scenes, shots and characters from the app's state and shapes them into the
 * data of one paper. The part is resolved first, then episode and part narrow scenes, shots and
 * days, and small printers turn each of these into text. Every kind goes through the same steps;
 * kind decides which pictures are read and which sections are added. Frames and drawn plans share
 * one pictures object, and the count of missing pictures grows until the plans are done.
 */
import { groupBy } from '@common/groupBy'
import { getCharacters, getSceneNumbers, getScenes, getShots } from '@/core/preproduction'
import { breakdownLabel } from '@/data/call-sheets'
import { planRoomOf } from '@/data/pdf/shotlist/planRoom'
import type { PaperPictures, ShotPaper, ShotPaperKind } from '@/data/pdf/shotlist/shotPaper'
import {
  breakdownCategories,
  buildBreakdownIndex,
  isInEpisode,
  type Strip as SceneStrip,
  sceneFinder,
  shotCameras,
  shotLenses,
  stripOf,
} from '@/data/preproduction'
import { beginOf, heedOmittedScenes, isShot, sceneLookupOf } from '@/data/preproduction/schedule'
import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import type { Shot } from '@/data/records/shots'
import type { Translate } from '@/i18n'
import { cameraColor } from '@/shared/utils/cameraColors'
import { formatPeriodInWords } from '@/shared/utils/dates'
import type { DeviceCatalog, Project } from '@/types'
import { clockOn, createSchedulePlanner, departmentCallsOn, type ScheduleDay } from '../schedule/scheduleDays'
import { aboutText, blockName, durationText } from '../schedule/scheduleWords'
import { pagesOf } from '../script/pagesOf'
import { minutesOf } from '../shots/ShotRow'
import { howWords } from '../shots/shotWords'
import { frameOf, framesOf } from './paperFrames'

export interface PaperChoice {
  kind: ShotPaperKind
  /** "all", "scene <id>" or "day <number>". */
  part: string
  isLandscape: boolean
  isLowInk: boolean
  shows: ShotPaper['shows']
}

interface PaperSource {
  project: Project
  episode: Episode | null
  t: Translate
  locale: string
  cameraColors: unknown
  deviceCatalog: DeviceCatalog | null
}

/** The colours of every stripboard; see those of the same names on screen. */
const stripColors: Record<SceneStrip, string> = {
  'int-day': '#ffffff',
  'ext-day': '#ffdb5c',
  'int-night': '#9ec7fa',
  'ext-night': '#96d6a4',
}

/**
 * An episode's own name wins; without one it is called by its number, such as "Episode 2".
 */
const episodeName = ({ number, name }: Episode, t: Translate) =>
  name || t('preproduction.paper.episode', 'Episode {number}', { number })

/** Gathers what a paper says, in the language of the screen. */
export async function collectShotPaper(
  { kind, part, isLandscape, isLowInk, shows }: PaperChoice,
  { project, episode, t, locale, cameraColors, deviceCatalog }: PaperSource,
): Promise<ShotPaper> {
  const { id: projectId } = project
  const allScenes = getScenes(projectId)
  const allShots = heedOmittedScenes(getShots(projectId), sceneLookupOf(allScenes))
  const numberOf = getSceneNumbers(projectId)
  const characters = getCharacters(projectId)
  // Only the second word is kept, so an id must not contain a space.
  const [partKind, partId = ''] = part.split(' ')
  const isWhole = partKind === 'all'
  // Days count from 1, so 0 can mean that no day was chosen.
  const dayNumber = partKind === 'day' ? Number(partId) : 0
  // The planner gets the scenes and shots of all episodes, since a day's clock runs through
  // everything shot on it. A chosen day is kept even when it is empty; otherwise days without
  // strips are dropped.
  const days = createSchedulePlanner()({ project, scenes: allScenes, shots: allShots, characters }).filter(
    ({ number, strips }) => (dayNumber ? number === dayNumber : strips.length > 0),
  )
  // Clock times by shot. A shot outside the days kept above has none and prints without a time.
  const times = new Map(
    days.flatMap((day) => day.plan.timeline.map((entry) => [entry.shotId, clockOn(day, beginOf(entry))])),
  )
  const shots = allShots.filter((shot) => isShot(shot) && (!dayNumber || shot.shoot_day === dayNumber))
  const sceneOf = sceneFinder(allScenes)
  // Shots for which no scene is found gather under the empty key, which is read again as rest
  // below.
  const byScene = groupBy(shots, (shot) => sceneOf(shot)?.id ?? '')
  // For a day, only scenes with a shot on it remain, whatever the kind of paper.
  const scenes = allScenes.filter(
    (scene) =>
      isInEpisode(scene, episode) &&
      (partKind !== 'scene' || scene.id === partId) &&
      (!dayNumber || byScene.has(scene.id)),
  )
  // Used for breakdown and plans. Omitted scenes fall away only when the whole is printed; one
  // chosen directly or by its day stays.
  const needed = isWhole ? scenes.filter(({ is_omitted }) => !is_omitted) : scenes
  const needsShots = kind !== 'breakdown' && kind !== 'script' && kind !== 'floorplan_only'
  const frames = needsShots && shows.frames ? await framesOf(shots, isLowInk) : new Map<string, Blob>()
  // drawPlans adds its pictures to this same object later, so it must be handed on as it is and
  // not copied before.
  const pictures: PaperPictures = Object.fromEntries(frames)
  // Compares objects and not ids: sceneOf has to give back the very records of allScenes, of which
  // scenes is a filtered part.
  const isPrinted = (shot: Shot) => isWhole || scenes.some((scene) => scene === sceneOf(shot))
  // Counts shots that have a frame for which framesOf returned nothing. A schedule doesn't count
  // them.
  let missing =
    needsShots && shows.frames && kind !== 'schedule'
      ? shots.filter((shot) => frameOf(shot) && !frames.has(shot.id) && isPrinted(shot)).length
      : 0
  const cameras = shotCameras(project)
  const lenses = shotLenses(project)
  const names = new Map(characters.map(({ id, name }) => [id, name]))
  // Ids without a character are skipped, so the text has no empty places between its commas.
  const castText = (ids: readonly string[] = []) => ids.flatMap((id) => names.get(id) ?? []).join(', ')
  // Both the headings and each shot's own values are made from this list, so they line up by
  // position.
  const columns = project.shotList?.columns ?? []

  /** A time alone says enough only where the day stands above it. */
  const dayOf = ({ shoot_day }: Shot) =>
    kind !== 'schedule' && !dayNumber && shoot_day
      ? t('preproduction.shot.dayName', 'Day {number}', { number: shoot_day })
      : ''

  // In a shot list of all scenes, a shot planned for day 2 prints "Day 2, " and its clock time. On
  // a schedule or the paper of a single day the time stands alone. Minutes of 0 become undefined,
  // and a frame is named by the shot's id, its key in pictures.
  const printShot = (shot: Shot) => {
    const camera = cameras.get(shot.camera_gear_id ?? '')
    const time = times.get(shot.id)
    return {
      number: shot.shot_number,
      isSub: shot.is_subshot,
      text: shot.action_description ?? '',
      how: [
        ...howWords(t, shot),
        ...(shot.is_optional ? [t('preproduction.optional.on', 'Optional')] : []),
      ].join(' · '),
      camera: camera && { letter: camera.letter, color: cameraColor(camera.index, cameraColors).color },
      lens: lenses.get(shot.lens_gear_id ?? '')?.short,
      gear: shot.equipment?.map(({ name }) => name).join(', '),
      cast: castText(shot.cast_ids),
      minutes: minutesOf(shot) || undefined,
      time: time && [dayOf(shot), time].filter(Boolean).join(', '),
      notes: shot.notes,
      frame: frames.has(shot.id) ? shot.id : undefined,
      own: columns.map(({ id }) => String(shot.custom_fields?.[id] ?? '')),
    }
  }
  // A script keeps the place and number of an omitted scene but says "Omitted" for its heading,
  // and leaves out its pages and text.
  const isDropped = (scene: Scene | null) => kind === 'script' && !!scene?.is_omitted
  const headingOf = (scene: Scene | null) =>
    isDropped(scene)
      ? t('script.omitted', 'Omitted')
      : scene?.heading || t('preproduction.shots.noScene', 'Without a scene')
  // Null stands for shots without a scene: they get a white strip, no number and a heading that
  // says so. A script has its text whatever the switch says.
  const printScene = (scene: Scene | null, ofScene: readonly Shot[], time?: string) => ({
    id: scene?.id ?? '',
    number: scene ? numberOf(scene) : '',
    heading: headingOf(scene),
    name: scene?.name,
    color: scene ? stripColors[stripOf(scene)] : '#ffffff',
    pages: scene?.page_eighths && !isDropped(scene) ? pagesOf(scene.page_eighths, t) : '',
    cast: castText(scene?.cast_ids),
    body: (kind === 'script' || shows.text) && !isDropped(scene) ? scene?.body_text : undefined,
    time,
    shots: needsShots ? ofScene.map(printShot) : [],
  })
  const rest = byScene.get('')
  // Only a script lists scenes that have no shots.
  const printed = scenes
    .filter(({ id }) => kind === 'script' || byScene.has(id))
    .map((scene) => printScene(scene, byScene.get(scene.id) ?? []))
  // The index names scenes by scene_number, so the number as shown is put there first. Two
  // episodes that both have a scene 12 then read 1/12 and 2/12.
  const index =
    kind === 'breakdown'
      ? buildBreakdownIndex(needed.map((scene) => ({ ...scene, scene_number: numberOf(scene) })))
      : null

  const callsBefore = (day: ScheduleDay) => {
    const { light, camera, director } = departmentCallsOn(project, day)
    return [light, camera, director].join(', ')
  }
  // Parts of the title and facts without a value are filtered out, so a day without page eighths
  // ends its title at the date.
  const printDay = (day: ScheduleDay) => ({
    title: [
      t('preproduction.shot.dayName', 'Day {number}', { number: day.number }),
      formatPeriodInWords(day.date, day.date, locale),
      day.eighths > 0 && pagesOf(day.eighths, t),
    ]
      .filter(Boolean)
      .join(' · '),
    facts: [
      { label: t('preproduction.schedule.call', 'Call'), value: day.callTime },
      {
        label: t('preproduction.block.wrap', 'Wrap'),
        value: `${clockOn(day, day.end)} (${aboutText(t, day.totalMins, day.isEstimated)})`,
      },
      { label: t('preproduction.paper.place', 'Place'), value: day.place },
      {
        label: t('preproduction.paper.before', 'Light, camera, director'),
        value: day.plan.deptCallTimes ? callsBefore(day) : '',
      },
    ].filter(({ value }) => value),
    entries: day.strips.map((strip) => {
      // A block has a time, a name and a length but no number, which is how a reader can tell it
      // from a scene. For a scene, cast and pages come after the spread on purpose: they replace
      // those of the whole scene with those of this strip.
      const [first] = strip.shots
      return strip.isBlock && first
        ? {
            time: clockOn(day, strip.start),
            name: blockName(t, first),
            length: durationText(t, strip.totalMins),
          }
        : {
            ...printScene(
              strip.scene,
              strip.shots,
              `${clockOn(day, strip.start)} – ${clockOn(day, strip.end)}`,
            ),
            cast: strip.castNames.join(', '),
            pages: strip.eighths > 0 ? pagesOf(strip.eighths, t) : '',
            length: aboutText(t, strip.totalMins, strip.isEstimated),
          }
    }),
  })

  // The order matters here: missing is a number and copied when its line is reached, so it has to
  // come after the awaited plans. Pictures may stand earlier, because that object is shared and
  // still filled afterwards. Spreading false or null adds nothing, so days, breakdown and plans
  // exist only on papers that have them.
  return {
    kind,
    project: project.name,
    client: project.client,
    mark:
      partKind === 'scene'
        ? t('preproduction.paper.scene', 'Scene {number}', { number: scenes[0] ? numberOf(scenes[0]) : '' })
        : [
            // The days of a schedule are printed whole, with the scenes of other episodes.
            episode && kind !== 'schedule' && episodeName(episode, t),
            dayNumber && t('preproduction.shot.dayName', 'Day {number}', { number: dayNumber }),
          ]
            .filter(Boolean)
            .join(', '),
    isLandscape,
    isLowInk,
    shows,
    ownColumns: columns.map(({ name }) => name),
    pictures,
    scenes: [...printed, ...(rest && isWhole && needsShots ? [printScene(null, rest)] : [])],
    ...(kind === 'schedule' && { days: days.map(printDay) }),
    ...(index && {
      breakdown: breakdownCategories.map((category) => ({
        label: breakdownLabel(category, t),
        elements: index[category],
      })),
    }),
    ...(kind.startsWith('floorplan') && {
      plans: await (await import('./drawPlans')).drawPlans({
        project,
        deviceCatalog,
        scenes: needed,
        isLowInk,
        cameraColors,
        pictures,
        // Raises the count that began with the frames, so the paper reports both in one number.
        onMissing: () => (missing += 1),
        t,
        // How much room a plan gets depends on its number of lamps, which only drawPlans knows.
        roomFor: (lamps) => planRoomOf({ kind, isLandscape }, lamps),
      }),
    }),
    missing, // Known once the plans are drawn.
  }
}
