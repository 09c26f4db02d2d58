/*
 * Reads a file of rental houses, compares its rows with the stored ones and lets the user decide
 * what happens to each before anything is imported. The path runs from read through houses and
 * choose to add, and what the user hasn't chosen follows a default.
 */
import { useMemo, useState } from 'react'
import { importRentalHouses, useRentalHouses } from '@/core/rental-houses'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { createKnownHouses, type HouseFields, type HouseFile, readHouses } from '@/data/rental-houses'
import { reportWarn } from '@/shared/services/logger'
import { readTextFile } from '@/shared/utils/io/readTextFile'

export type HouseChoice = 'add' | 'complete' | 'skip'

export interface FoundHouse {
  /** The row of the house in the file. */
  id: string
  fields: HouseFields
  /** The known house that this one seems to be. */
  known: UserRentalHouse | undefined
  /** The file names the house twice. */
  isRepeated: boolean
}

const isKnown = ({ known, isRepeated }: FoundHouse) => Boolean(known) || isRepeated

/** The houses of a file, and what becomes of each. */
export function useHouseImport() {
  const stored = useRentalHouses()
  const [file, setFile] = useState<(HouseFile & { name: string }) | null>(null)
  const [isBroken, setIsBroken] = useState(false)
  const [choices, setChoices] = useState<ReadonlyMap<string, HouseChoice>>(new Map())

  // Two indexes are asked: known holds the stored houses, earlier the rows of this file so far.
  // Stored houses are a dependency, so a default choice may change when they do.
  const houses = useMemo(() => {
    const known = createKnownHouses(stored)
    const earlier = createKnownHouses([])
    return (file?.houses ?? []).map(({ row, fields }): FoundHouse => {
      const house = { ...fields, id: String(row) }
      const found = {
        id: house.id,
        fields,
        known: known.find(house),
        isRepeated: Boolean(earlier.find(house)),
      }
      // Added after the lookup, or else a house would find itself and count as repeated.
      earlier.add(house)
      return found
    })
  }, [file, stored])
  // New houses are added by default; known and repeated ones are skipped until the user says
  // otherwise.
  const choiceOf = (house: FoundHouse) => choices.get(house.id) ?? (isKnown(house) ? 'skip' : 'add')
  const chosen = houses.filter((house) => choiceOf(house) !== 'skip')

  const read = async (chosenFile: File) => {
    // Choices are keyed by row number, so those of the previous file would hit unrelated houses in
    // the next one.
    setChoices(new Map())
    try {
      const text = await readTextFile(chosenFile)
      setFile({ ...readHouses(text), name: chosenFile.name })
      setIsBroken(false)
    } catch (error) {
      reportWarn({ message: 'A file of rental houses could not be read', error, source: 'useHouseImport' })
      setFile(null)
      setIsBroken(true)
    }
  }

  return {
    file,
    isBroken,
    read,
    houses,
    choiceOf,
    // A copy of the map is set because React ignores a state update with the same object.
    choose: (id: string, choice: HouseChoice) => setChoices(new Map(choices).set(id, choice)),
    count: chosen.length,
    add: () =>
      importRentalHouses(
        chosen.map((house) => ({
          fields: house.fields,
          into: choiceOf(house) === 'complete' ? house.known : undefined,
        })),
      ),
  }
}
