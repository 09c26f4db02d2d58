import { isEqual } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { holdsValue } from '@/shared/utils/shape'
import type { CameraPackage, Project } from '@/types'
import {
  allCameraPackages,
  assignCameraPackageLetters,
  type CameraLetter,
  followLetters,
  letterOf,
  namesByLetter,
} from './cameraLetters'
import { keepTypedGear } from './keepTypedGear'

type Sides = [mine: Project, theirs: Project]
type Letters = ReadonlyMap<string, CameraLetter>

const packagesOf = (project: Project | undefined) =>
  new Map((project ? allCameraPackages(project) : []).map((entry) => [entry.id, entry]))

/** A value without the empty fields that reading fills in. */
const valuesOf = (value: unknown): unknown =>
  isRecord(value)
    ? Object.fromEntries(
        Object.entries(value).flatMap(([field, part]) => (holdsValue(part) ? [[field, valuesOf(part)]] : [])),
      )
    : value

function withoutLetter({ letterIndex, label, _offList, ...fields }: CameraPackage) {
  const isNamed = !namesByLetter.some((nameOf) => nameOf(letterOf(letterIndex ?? 0)) === label?.trim())
  return valuesOf({ ...fields, label: isNamed ? label : undefined })
}

/** Gives cameras the same letters on both sides; of two equal ones, the side that others have seen keeps its own. */
function shareLetters(mine: Project, theirs: Project, common: Project | undefined): Sides {
  const own = packagesOf(mine)
  const others = packagesOf(theirs)
  const old = packagesOf(common)
  const saidIn = (side: typeof own) => Array.from(side.values(), ({ _offList, ...entry }) => entry)
  const isChanged = (side: typeof own) => !isEqual(saidIn(side), saidIn(old))
  if (!isChanged(own) || !isChanged(others)) return [mine, theirs]
  const here = assignCameraPackageLetters(mine)
  const there = assignCameraPackageLetters(theirs)
  const before = assignCameraPackageLetters(common ?? {})
  /** Removed on one side, while the other has at most given it another letter. */
  const isGone = (id: string) => {
    const was = old.get(id)
    const left = own.has(id) && others.has(id) ? undefined : (own.get(id) ?? others.get(id))
    return !!was && !!left && isEqual(withoutLetter(was), withoutLetter(left))
  }
  const claimOf = (id: string) => {
    const mine = here.get(id)?.index
    const theirs = there.get(id)?.index
    const isTheirs = mine === undefined || (theirs !== undefined && theirs !== before.get(id)?.index)
    return (isTheirs ? theirs : mine) ?? 0
  }
  const letters: Letters = new Map(
    [...new Set([...others.keys(), ...own.keys()])]
      .filter((id) => !isGone(id))
      .toSorted((one, other) => claimOf(one) - claimOf(other))
      .map((id, index) => [id, { index, letter: letterOf(index) }]),
  )
  const store = (list: CameraPackage[] | undefined) =>
    list?.map((entry) => {
      const letter = letters.get(entry?.id)
      return letter ? { ...entry, letterIndex: letter.index } : (old.get(entry?.id) ?? entry)
    })
  const share = (side: Project, known: Letters): Project => {
    const next = followLetters(side, known, letters)
    const { cameraPackages, temporaryCameraPackages } = next.settings ?? {}
    return {
      ...next,
      settings: {
        ...next.settings,
        cameraPackages: store(cameraPackages),
        temporaryCameraPackages: store(temporaryCameraPackages),
      },
    }
  }
  const next = share(theirs, there)
  /** Their new cameras come before those of this side, in the order of the letters. */
  const withTheirs = (list: CameraPackage[] | undefined, their: CameraPackage[] = []) => {
    const place = list?.findIndex((entry) => entry && !old.has(entry.id)) ?? -1
    const added = their.filter((entry) => entry && !old.has(entry.id) && !own.has(entry.id))
    return place < 0 ? list : list?.toSpliced(place, 0, ...added)
  }
  const { settings, ...fields } = share(mine, here)
  const ordered = {
    ...settings,
    cameraPackages: withTheirs(settings?.cameraPackages, next.settings?.cameraPackages),
    temporaryCameraPackages: withTheirs(
      settings?.temporaryCameraPackages,
      next.settings?.temporaryCameraPackages,
    ),
  }
  return [{ ...fields, settings: ordered }, next]
}

/**
 * Prepares two versions that become one: cameras that were added on both sides get letters of their own, with the names
 * and rows that say them, and what packages wrote on the gear list gives way to what people typed there.
 */
export function keepCamerasApart(mine: Project, theirs: Project, common?: Project): Sides {
  return keepTypedGear(...shareLetters(mine, theirs, common), common)
}
