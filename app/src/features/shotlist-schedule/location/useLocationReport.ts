/*
 * Collects what the location report prints and hands it to the PDF export. For each chosen place
 * it prepares the photos, the drawn map, the status, the scenes and the name of the master, one
 * after the other, and counts the pictures it could not get. Project, places and scenes are read
 * when the export starts, not when the hook renders. Whoever calls it gets a flag for the running
 * export and the function that starts one.
 */
import { useState } from 'react'
import { getSceneNumbers, getScenes } from '@/core/preproduction'
import { findProject } from '@/core/projects'
import { withMaster } from '@/data/location'
import type { ReportedLocation } from '@/data/pdf/documents/locationReport'
import {
  groupLocationsForExport,
  locationStatusLabel,
  readLocationStatus,
} from '@/data/preproduction/locations'
import { useTranslation } from '@/i18n'
import { renderSketchToDataUrl } from '@/shared/components/places/renderSketchToDataUrl'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { useMissingPictures } from '@/shared/hooks/documents/useMissingPictures'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { printablePicture } from '../papers/printablePicture'

const photoEdge = 900

/** The report on all places, or on one with its sets. */
export function useLocationReport(projectId: string) {
  const { t } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  const tellMissing = useMissingPictures()
  const [isCollecting, setIsCollecting] = useState(false)
  // Covers both phases: gathering the pictures, then the export itself, which reports through
  // progress.
  const isExporting = isCollecting || progress !== null

  // Without an id the report takes all places. It ends silently when an export is running, the
  // project is not found or no place is chosen.
  async function exportReport(id?: string) {
    const project = findProject(projectId)
    const all = project?.productionHub?.shootLocations ?? []
    const chosen = groupLocationsForExport(id ? 'single' : 'all', id, all)
    if (isExporting || !project || !chosen.length) return
    setIsCollecting(true)
    const scenes = getScenes(projectId)
    const numberOf = getSceneNumbers(projectId)
    const locations: ReportedLocation[] = []
    let missing = 0
    for (const { kind, location } of chosen) {
      const photos = []
      for (const { url, caption } of location.photos ?? []) {
        const image = await printablePicture(url, photoEdge)
        if (image) photos.push({ image, caption })
        else missing += 1
      }
      // A sketch that fails to render must not stop the report, so the error becomes a missing
      // map. It counts as a missing picture just when the sketch has an image; a place without one
      // adds nothing.
      const map = (await renderSketchToDataUrl(location.sketch).catch(() => null)) ?? undefined
      if (!map && location.sketch?.image) missing += 1
      // The fields are merged with the master's, but photos, map, status and scenes are the
      // place's own.
      locations.push({
        isSet: kind === 'set',
        location: withMaster(location, all),
        status: locationStatusLabel(readLocationStatus(location.status), t),
        master: all.find((other) => other.id === location.parentId)?.name,
        map,
        photos,
        scenes: scenes
          .filter((scene) => location.sceneIds?.includes(scene.id))
          .map((scene) => `${numberOf(scene)} ${scene.heading}`.trim()),
      })
    }
    setIsCollecting(false)
    // The file name gets the place's name for a single report. For all places the second entry is
    // undefined and is filtered out.
    const kind = [t('locations.report.title', 'Location Report'), id && chosen[0]?.location.name]
    const isMade = await exportPdf(
      'locationReport',
      { project: project.name, locations },
      paperFileName(project, kind.filter(Boolean).join(' ')),
    )
    // Tells of gaps just when a document was made. Two photos and one map that could not be
    // prepared are reported as 3.
    if (isMade) tellMissing(missing)
  }
  return { isExporting, exportReport }
}
