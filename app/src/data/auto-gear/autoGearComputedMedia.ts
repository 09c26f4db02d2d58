/*
 * Matches each distinct media type in the context to a catalogue reader and asks for two of it,
 * logging a warning for a type that no reader supports.
 */
import { deviceTable, portTypes, typesIn } from '@/data/devices'
import type { RequiredItem } from '@/data/projects'
import { reportWarn } from '@/shared/services/logger'
import { trimmedText } from '@/shared/utils/shape'
import type { AutoGearContext } from './autoGearContext'
import { type Catalog, resolveMediaFormats } from './deviceLookup'

/** Two readers for each kind of card, of the model that reads little else. */
export function suggestMediaReaders(context: Partial<AutoGearContext>, catalog: Catalog): RequiredItem[] {
  const readers = Object.entries(deviceTable(catalog, 'accessories.cardReaders')).map(([name, device]) => ({
    name,
    formats: portTypes(device, 'supportedMedia'),
  }))
  // With no readers in the catalogue at all, this leaves before a warning is logged for every
  // format.
  if (!readers.length) return []
  const category = trimmedText(context.recordingMediaCategory) || 'Media'
  return [...new Set(typesIn(context.storageMedia, ['mediaType']))].flatMap((format) => {
    const wanted = resolveMediaFormats(format)
    // Fewest formats first: a reader of 1 format beats one of 3. The filter makes a new array, so
    // sorting leaves the shared list in order for the next format.
    const [reader] = readers
      .filter(({ formats }) => formats.some((known) => wanted.includes(known)))
      .sort((a, b) => a.formats.length - b.formats.length)
    if (reader) return [{ name: reader.name, qty: 2, category, notes: `For ${format}` }]
    reportWarn({
      message: 'No card reader in catalog supports requested media format',
      source: 'autoGearComputedMedia.suggestMediaReaders',
      context: { format },
    })
    return []
  })
}
