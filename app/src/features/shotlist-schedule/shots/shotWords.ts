/*
 * Translates the stored words of a shot for display and finds the stored word for a displayed one.
 * `shotWord` goes one way; `toStoredWord` goes back by translating each word of a field and
 * comparing, so two words of one field must not share a translation, or the first would be taken.
 * Text that matches no word is kept as typed. Statuses have their own pair, a label and a mark.
 */
import type { Shot, ShotStatus } from '@/data/records/shots'
import type { Translate } from '@/i18n'
import type { StatusLevel } from '@/shared/components'

/** Stored in English, so that lists, papers and other devices read one word alike. */
const words = {
  shot_size: ['EWS', 'WS', 'MWS', 'MS', 'MCU', 'CU', 'ECU', 'OTS', 'Two Shot', 'Insert', 'POV'],
  camera_angle: ['Eye Level', 'High', 'Low', 'Overhead', 'Ground', 'Dutch'],
  movement: [
    'Static',
    'Pan',
    'Tilt',
    'Dolly',
    'Tracking',
    'Slider',
    'Steadicam',
    'Gimbal',
    'Handheld',
    'Crane',
    'Zoom',
  ],
} as const
export type WordField = keyof typeof words

export function shotWord(t: Translate, value = ''): string {
  switch (value) {
    case 'Two Shot':
      return t('preproduction.words.twoShot', 'Two Shot')
    case 'Eye Level':
      return t('preproduction.words.eyeLevel', 'Eye Level')
    case 'High':
      return t('preproduction.words.high', 'High')
    case 'Low':
      return t('preproduction.words.low', 'Low')
    case 'Overhead':
      return t('preproduction.words.overhead', 'Overhead')
    case 'Ground':
      return t('preproduction.words.ground', 'Ground')
    case 'Dutch':
      return t('preproduction.words.dutch', 'Dutch')
    case 'Static':
      return t('preproduction.words.static', 'Static')
    case 'Pan':
      return t('preproduction.words.pan', 'Pan')
    case 'Tilt':
      return t('preproduction.words.tilt', 'Tilt')
    case 'Tracking':
      return t('preproduction.words.tracking', 'Tracking')
    case 'Handheld':
      return t('preproduction.words.handheld', 'Handheld')
    case 'Crane':
      return t('preproduction.words.crane', 'Crane')
    default:
      // Abbreviations such as WS, words without a case such as Dolly, and text somebody typed come
      // back unchanged.
      return value
  }
}

/** "WS", "Eye Level", "Static": what of it is known. */
export const howWords = (t: Translate, { shot_size, camera_angle, movement }: Shot): string[] =>
  [shot_size, camera_angle, movement].flatMap((word) => (word ? [shotWord(t, word)] : []))

/**
 * Keeps the order of `words`, so the choices stand alike in every language.
 */
export const wordsFor = (t: Translate, field: WordField): string[] =>
  words[field].map((word) => shotWord(t, word))

/** The stored word for one that somebody chose or typed in their language. */
export const toStoredWord = (t: Translate, field: WordField, text: string): string =>
  words[field].find((word) => shotWord(t, word) === text) ?? text

/**
 * The `Record` type demands a mark for each status, so a new one fails to compile until it is
 * added here.
 */
export const statusLevels: Record<ShotStatus, StatusLevel> = {
  planned: 'ring',
  completed: 'full',
  omitted: 'struck',
}

/**
 * The stored `completed` reads "Shot" on screen. A missing status counts as planned.
 */
export function statusLabel(t: Translate, status: ShotStatus = 'planned'): string {
  if (status === 'completed') return t('preproduction.status.completed', 'Shot')
  return status === 'omitted'
    ? t('preproduction.status.omitted', 'Omitted')
    : t('preproduction.status.planned', 'Planned')
}
