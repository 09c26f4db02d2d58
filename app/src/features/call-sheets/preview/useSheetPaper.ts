/*
 * Turns a sheet and its project into the data from which the paper is printed. The hook takes the
 * live data, the language and the device library from React and returns one async function. That
 * function settles the title first, then gathers all days side by side, each with its stop,
 * sketch, equipment and snapshot. A sketch that fails is counted and reported, and the rest of the
 * paper goes on.
 */
import {
  collectCallSheetDay,
  datesOf,
  isSectionOn,
  nextDaysOf,
  snapshotOf,
  stopOfDay,
  titleOnPaper,
} from '@/data/call-sheets'
import { packagePower } from '@/data/devices'
import type { PdfDocuments } from '@/data/pdf'
import { computeGearWeightSummary, isGearThere, isLightingCategory } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { useTranslation } from '@/i18n'
import { renderSketchToDataUrl } from '@/shared/components/places/renderSketchToDataUrl'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { useDeviceReader } from '@/shared/hooks/device/useLibraryDevices'
import { reportWarn } from '@/shared/services/logger'
import type { Project } from '@/types'
import type { LiveSheetData } from '../useLiveSheetData'

/** Gathers what the paper of a sheet says: one entry for each of its days. */
export function useSheetPaper(project: Project, { crew, foodToAskFor, dayPlan, snapshotFor }: LiveSheetData) {
  const { locale } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const readDevices = useDeviceReader()

  /** What stands on set that day, with what is booked for single days. */
  const equipmentOf = (date: string) => {
    const { categories, temporaryGear, settings } = project
    const booked = temporaryGear.filter((category) => isGearThere(category, date))
    // Packages of the project count on every day, temporary ones on the days for which they are
    // booked.
    const cameras = [
      ...(settings?.cameraPackages ?? []),
      ...(settings?.temporaryCameraPackages ?? []).filter((camera) => isGearThere(camera, date)),
    ]
    const there = [...categories, ...booked]
    const weights = computeGearWeightSummary({ categories: there }, readDevices())
    const powered = cameras.flatMap((camera) => packagePower(camera, deviceCatalog).devices)
    // A device without a known draw adds 0 to the total and is listed by name instead. Draws of
    // 12, unknown and 30 give 42 and one name, so the total is a lower bound while that list has
    // entries.
    return {
      totalWeight: weights.total,
      unweighedUnits: weights.unweighedItems,
      totalUnits: weights.totalUnits,
      totalPower: powered.reduce((sum, { watts = 0 }) => sum + watts, 0),
      unknownDraws: powered.filter(({ watts }) => watts === undefined).map(({ name }) => name),
      hasLamps: there.some((category) => isLightingCategory(category) && category.items.length > 0),
    }
  }

  const collect = async (written: CallSheet): Promise<PdfDocuments['callSheet']> => {
    // Loaded when a paper is asked for, which keeps these texts out of the first load.
    const { inPaperLanguage } = await import('@/data/pdf/paperTexts')
    const title = await inPaperLanguage(written.pdfLanguage || locale, (words) =>
      titleOnPaper(written, words),
    )
    // A copy, so the caller's sheet keeps its own title while every step below sees the one for
    // the paper.
    const sheet = { ...written, title }
    /** By their places: several days can be at one. */
    const missing = new Set<unknown>()
    // The result keeps the order of the dates, whichever day is done first. An error outside the
    // sketch rejects the whole paper.
    const days = await Promise.all(
      datesOf(sheet).map(async (date) => {
        const stop = stopOfDay(project, date)
        const sketch = isSectionOn(sheet, 'sketch') ? stop?.sketch : undefined
        // A rejection alone counts as missing. A result of null just means that this day has no
        // picture.
        const picture = await renderSketchToDataUrl(sketch).catch((error) => {
          // The sheet is worth sending without the sketch.
          missing.add(sketch)
          reportWarn({ message: 'A sketch could not be printed', error, source: 'useSheetPaper' })
          return null
        })
        // The snapshot on the sheet wins over live data, so a day prints as it was last synced.
        // Days without one are read from the project.
        return collectCallSheetDay(
          {
            project,
            sheet,
            crew,
            foodToAskFor,
            dayPlan,
            equipment: equipmentOf(date),
            // The picture is rendered by now, so it can be handed over without waiting.
            sketchOf: () => picture ?? undefined,
          },
          date,
          snapshotOf(sheet, date) ?? snapshotFor(date),
        )
      }),
    )
    // Read after all days are done, since the set fills while they run.
    return {
      days,
      hasWeather: isSectionOn(sheet, 'weather'),
      nextDays: nextDaysOf(project, sheet, dayPlan),
      missing: missing.size,
    }
  }
  return collect
}
