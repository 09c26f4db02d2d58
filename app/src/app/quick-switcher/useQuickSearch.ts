import { useEffect, useMemo, useState } from 'react'
import { useContacts } from '@/core/contacts'
import { useAppState } from '@/core/state'
import { categoryLabel } from '@/data/devices'
import { isOwnedGearThere, nameOfOwnedGear } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { isPageBuilt } from '../layout/navigation'
import { type FoundRecords, findRecords, nothing, type Records } from './findRecords'
import { querySources, type Section } from './sources'
import { type OpenPlace, useCommands } from './useCommands'
import { collectWords, correctQuery, type Vocabulary } from './vocabulary'

const none: readonly never[] = []
const ofPage = <Row>(path: string, rows: readonly Row[] | undefined) =>
  isPageBuilt(path) && rows ? rows : none

function useSearchedRecords(): Records {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  const projects = useAppState((state) => state.projects)
  const ownedGear = useAppState((state) => state.ownedGear)
  const contacts = useContacts()
  const rentalHouses = useAppState((state) => state.userRentalHouses)
  return useMemo(
    () => ({
      projects,
      devices: devices.map((device) => ({
        ...device,
        _categoryName: device.category ? categoryLabel(t, device.category) : '',
      })),
      ownedGear: ofPage('/owned-gear', ownedGear)
        .filter(isOwnedGearThere)
        .map((record) => ({ ...record, label: nameOfOwnedGear(record) })),
      contacts: ofPage('/contacts', contacts),
      rentalHouses: ofPage('/rental-houses', rentalHouses),
    }),
    [t, devices, projects, ownedGear, contacts, rentalHouses],
  )
}

interface Answer {
  /** The query that it belongs to. */
  asked: string
  /** What it was taken for, where that had typing errors. */
  meant: string | null
  found: FoundRecords
  isComplete: boolean
}

const ignoreAborts = (error: unknown) => {
  // A newer query took its place, or the dialog closed.
  if ((error as Error | null)?.name !== 'AbortError') throw error
}

/** Later than this, what is there already is shown before the rest. */
const firstAfter = 16

export function useQuickSearch(query: string, place: OpenPlace) {
  const { t } = useTranslation()
  const records = useSearchedRecords()
  const commands = useCommands(place)
  const [answer, setAnswer] = useState<Answer>({ asked: '', meant: null, found: nothing, isComplete: true })

  const [words, setWords] = useState<Promise<Vocabulary | null>>()
  useEffect(() => {
    const reading = new AbortController()
    const labels = commands.all.map(({ label }) => label)
    const collecting = collectWords({ ...records, labels }, reading.signal).catch((error: unknown) => {
      ignoreAborts(error)
      return null
    })
    setWords(collecting)
    return () => reading.abort()
  }, [records, commands])

  useEffect(() => {
    const asked = query.trim()
    if (!asked) {
      setAnswer({ asked, meant: null, found: nothing, isComplete: true })
      return undefined
    }
    const searching = new AbortController()
    const { signal } = searching
    const search = async () => {
      const started = performance.now()
      const vocabulary = await words
      signal.throwIfAborted()
      const meant = vocabulary ? correctQuery(asked, vocabulary) : null
      let first: FoundRecords = nothing
      const showFirst = setTimeout(
        () => setAnswer({ asked, meant, found: first, isComplete: false }),
        Math.max(0, firstAfter - (performance.now() - started)),
      )
      try {
        const found = await findRecords(records, tokenizeSearchQuery(meant ?? asked), signal, (few) => {
          first = few
        })
        setAnswer({ asked, meant, found, isComplete: true })
      } finally {
        clearTimeout(showFirst)
      }
    }
    search().catch(ignoreAborts)
    return () => searching.abort()
  }, [query, records, words])

  const { asked, meant, found, isComplete } = answer
  const sections = useMemo<Section[]>(
    () =>
      querySources({
        t,
        query: normalizeSearchText(meant ?? asked),
        found,
        actions: commands.actions,
        placeName: place.project?.name,
        pages: commands.pages,
        commands: commands.all,
      }),
    [t, asked, meant, found, commands, place.project],
  )
  return { sections, asked, meant, isSettled: isComplete && asked === query.trim() }
}
