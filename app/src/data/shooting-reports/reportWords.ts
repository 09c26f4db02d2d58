/*
 * Holds the words of a daily report for camera settings, timecode, sound and crew. Each label
 * function looks up its key in one of the tables and hands the English word to `t` together with
 * the translation key. The sound and crew tables also give the lists of fields, so one table
 * decides both names and order.
 */
import type { Translate } from '@/i18n'
import type { cameraSettings, soundReportTexts } from '../data-management'
import type { CameraTimecode } from '../records/shootingDays'

/**
 * The type demands a word for every camera setting: a new one doesn't compile until it is named
 * here.
 */
const settings: Record<(typeof cameraSettings)[number], string> = {
  codec: 'Codec',
  resolution: 'Resolution',
  sensorMode: 'Sensor mode',
  aspectRatio: 'Aspect ratio',
  fps: 'Frame rate',
  sensorFps: 'Sensor frame rate',
  shutter: 'Shutter',
  isoEi: 'EI',
  wb: 'White balance',
  tint: 'Tint',
  nd: 'ND',
  colorSpace: 'Color space',
  gamma: 'Gamma',
  lut: 'LUT',
  lens: 'Lens',
}

const timecode: Record<keyof CameraTimecode, string> = {
  tcStart: 'Timecode start',
  tcEnd: 'Timecode end',
  fps: 'Timecode rate',
  dropFrame: 'Drop frame',
  syncMethod: 'Sync',
  syncSource: 'Sync source',
}

/**
 * Notes are left out, and so are missing from `soundFields` too.
 */
const sound: Record<Exclude<(typeof soundReportTexts)[number], 'notes'>, string> = {
  recorder: 'Recorder',
  soundRoll: 'Sound roll',
  soundCard: 'Sound card',
  sampleRate: 'Sample rate',
  bitDepth: 'Bit depth',
  fileFormat: 'File format',
  syncMethod: 'Sync',
  syncSource: 'Sync source',
  jamTimecode: 'Jam timecode',
  soundTimecode: 'Timecode',
}

/** The name of a setting, the same on the screen and on paper. */
export const settingLabel = (t: Translate, key: keyof typeof settings) =>
  t(`dailyReport.settings.${key}`, settings[key])
export const timecodeLabel = (t: Translate, key: keyof typeof timecode) =>
  t(`dailyReport.timecode.${key}`, timecode[key])
export const soundLabel = (t: Translate, key: keyof typeof sound) =>
  t(`dailyReport.soundFields.${key}`, sound[key])

/**
 * `Object.keys` keeps the order of the table, so moving a line there moves the field.
 */
export const soundFields = Object.keys(sound) as (keyof typeof sound)[]

const crew = {
  dop: 'DoP',
  soundMixer: 'Sound Mixer',
  dit: 'DIT',
  operator: 'Operator',
  ac1: '1st AC',
  ac2: '2nd AC',
} as const

export type CrewField = keyof typeof crew
export const crewFields = Object.keys(crew) as CrewField[]
export const crewLabel = (t: Translate, key: CrewField) => t(`dailyReport.crew.${key}`, crew[key])
