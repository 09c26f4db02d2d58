/*
 * Holds the setup of the film calculator, its defaults and limits, and the sums done with it.
 * filmTool.read turns stored data into a complete setup; lengthOf and leftOf then derive the
 * figures that the page and card show. Roll lengths are in millimetres, while value is in whatever
 * unit measure names.
 */
import { type FilmId, type FilmMeasure, filmFormats, filmLength, millimetres } from '@/data/camera-optics'
import { isRecord } from '@/shared/utils/plain'
import { numberOr, oneOf, type ToolSetup } from '../kit'

export interface Roll {
  lengthMm: number | null
  shotMm: number | null
}

export interface FilmSetup {
  film: FilmId
  frameRate: number | null
  /** Which of the four measures was typed last. */
  measure: FilmMeasure
  /**
   * Means nothing without measure: 400 is 400 feet or 400 frames. Null while the field is empty.
   */
  value: number | null
  rolls: readonly Roll[]
}

export const mostRolls = 30
/** A hundred hours of film are enough for every production. */
export const measureLimits: Readonly<Record<FilmMeasure, readonly [number, number]>> = {
  seconds: [0, 360_000],
  frames: [0, 50_000_000],
  feet: [0, 1_000_000],
  meters: [0, 300_000],
}
export const frameRateLimits = [1, 1000] as const
export const longestRollMm = 10_000 * millimetres.ft

export const newRoll: Roll = { lengthMm: 400 * millimetres.ft, shotMm: 0 }
const defaults: FilmSetup = { film: '35-4', frameRate: 24, measure: 'feet', value: 400, rolls: [newRoll] }

/**
 * Entries that aren't records are dropped before the cut to mostRolls, so they take no places. An
 * empty array stays empty; anything but an array gives the default roll.
 */
const readRolls = (stored: unknown): readonly Roll[] =>
  Array.isArray(stored)
    ? stored
        .filter(isRecord)
        .slice(0, mostRolls)
        .map(({ lengthMm, shotMm }) => ({
          lengthMm: numberOr(newRoll.lengthMm, lengthMm, [0, longestRollMm]),
          shotMm: numberOr(0, shotMm, [0, longestRollMm]),
        }))
    : defaults.rolls

export const filmTool: ToolSetup<FilmSetup> = {
  key: 'film',
  defaults,
  read: (stored) => {
    // Read before the value, whose limits depend on it: 500,000 is within range for frames but not
    // for meters.
    const measure = oneOf(['seconds', 'frames', 'feet', 'meters'] as const, defaults.measure, stored.measure)
    // A missing value takes the default, but one that is there falls back to null, so a field left
    // empty isn't filled with 400.
    return {
      film: oneOf(
        filmFormats.map(({ id }) => id),
        defaults.film,
        stored.film,
      ),
      frameRate: numberOr(defaults.frameRate, stored.frameRate, frameRateLimits),
      measure,
      value:
        stored.value === undefined ? defaults.value : numberOr(null, stored.value, measureLimits[measure]),
      rolls: readRolls(stored.rolls),
    }
  },
}

const formatOf = (film: FilmId) => filmFormats.find(({ id }) => id === film) ?? filmFormats[0]

/** All four; null while one of the fields is empty. */
export const lengthOf = ({ film, frameRate, measure, value }: FilmSetup) =>
  frameRate && value !== null ? filmLength(formatOf(film), frameRate, measure, value) : null

/** What a roll still holds; null while its fields can't be. */
export function leftOf(
  { lengthMm, shotMm }: Roll,
  { film, frameRate }: Pick<FilmSetup, 'film' | 'frameRate'>,
) {
  // A length of 0 gives null as well, which keeps the division for share from dividing by zero. An
  // empty shot field counts as nothing shot: 400 ft with 100 ft shot leaves 300 ft and a share of
  // 0.75.
  if (!lengthMm || !frameRate || (shotMm ?? 0) > lengthMm) return null
  const leftMm = lengthMm - (shotMm ?? 0)
  return {
    leftMm,
    share: leftMm / lengthMm,
    seconds: filmLength(formatOf(film), frameRate, 'feet', leftMm / millimetres.ft).seconds,
  }
}
