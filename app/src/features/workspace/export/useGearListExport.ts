import { useEffect, useRef, useState } from 'react'
import { updateProject } from '@/core/projects'
import { exportPdf, type PdfExportOptions, type PdfExportResult } from '@/data/pdf'
import { markProjectExported } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { notePdf } from '@/shared/hooks/documents/useDocumentExport'
import type { Project } from '@/types'

interface ExportJob {
  /** As it stands; what a version keeps. */
  project: Project
  /** What is printed of it. */
  printed: Project
  options: PdfExportOptions
  keepVersion: boolean
}

/** One export at a time, with its progress from 0 to 1 and a way to end it. Leaving the screen ends it too. */
export function useGearListExport() {
  const { t, locale } = useTranslation()
  const [progress, setProgress] = useState<number | null>(null)
  const running = useRef<AbortController>(null)
  const cancel = () => running.current?.abort()
  useEffect(() => () => running.current?.abort(), [])

  const run = async ({ project, printed, options, keepVersion }: ExportJob): Promise<PdfExportResult> => {
    const controller = new AbortController()
    running.current = controller
    setProgress(0)
    const note = (success: boolean) => notePdf({ projectId: project.id, projectName: project.name, success })
    try {
      const result = await exportPdf(printed, locale, t, undefined, {
        ...options,
        signal: controller.signal,
        onProgress: setProgress,
      })
      // Only a file that the user has is a version: later changes are shown against it.
      if (result === 'download') {
        note(true)
        updateProject(
          project.id,
          (current) =>
            markProjectExported({
              project: current,
              bumpVersion: keepVersion,
              baselineEnabled: keepVersion,
              exportVersion: project.version,
              baselineSnapshot: project,
            }),
          { skipHistory: true, keepLastEdited: true },
        )
      }
      return result
    } catch (error) {
      note(false)
      throw error
    } finally {
      setProgress(null)
    }
  }
  return { progress, run, cancel }
}
