import { useEffect, useRef, useState } from 'react'
import { updateProject } from '@/core/projects'
import {
  endPdfWorkers,
  exportPdf,
  generatePdfBlob,
  type PdfExportOptions,
  type PdfExportResult,
  type PdfWorkers,
} from '@/data/pdf'
import { markProjectExported } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { notePdf } from '@/shared/hooks/documents/useDocumentExport'
import { createArchive } from '@/shared/utils/io/createArchive'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Project } from '@/types'
import { distinctFileNames } from './gearListPart'

export interface GearListFile {
  /** What is printed of the project. */
  printed: Project
  options: PdfExportOptions
}

interface ExportJob {
  /** The project as it stands, which a version keeps. */
  project: Project
  /** The lists to export; several are saved together, as a ZIP. */
  files: readonly GearListFile[]
  /** The name of the ZIP. */
  fileName: string
  keepVersion: boolean
}

type MakeFile = (file: GearListFile, options: PdfExportOptions) => Promise<Blob>

/** Makes the files one after the other and packs them into one. */
async function zipFiles(files: readonly GearListFile[], make: MakeFile): Promise<Blob> {
  const archive = createArchive()
  const workers: PdfWorkers = []
  const names = distinctFileNames(files.map(({ options }) => options.filenameFormat ?? ''))
  try {
    for (const [place, file] of files.entries())
      await archive.addFile(`${names[place]}.pdf`, await make(file, { workers }))
  } finally {
    endPdfWorkers(workers)
  }
  return archive.finish()
}

/** One export at a time, with its progress from 0 to 1 and a way to end it. Leaving the screen ends it too. */
export function useGearListExport() {
  const { t, locale } = useTranslation()
  const [progress, setProgress] = useState<number | null>(null)
  const running = useRef<AbortController>(null)
  const cancel = () => running.current?.abort()
  useEffect(() => () => running.current?.abort(), [])

  const run = async ({ project, files, fileName, keepVersion }: ExportJob): Promise<PdfExportResult> => {
    const controller = new AbortController()
    running.current = controller
    setProgress(0)
    const { signal } = controller
    const saveAll = async (): Promise<PdfExportResult> => {
      let made = 0
      const zip = await zipFiles(files, async ({ printed, options }, more) => {
        const onProgress = (done: number) => setProgress((made + done) / files.length)
        const blob = await generatePdfBlob(printed, locale, t, undefined, {
          ...options,
          ...more,
          signal,
          onProgress,
        })
        made++
        return blob
      })
      const { status } = await saveFile(zip, `${toSafeFileName(fileName)}.zip`)
      return status === 'cancelled' ? 'cancelled' : 'download'
    }
    const saveOne = ({ printed, options }: GearListFile) =>
      exportPdf(printed, locale, t, undefined, { ...options, signal, onProgress: setProgress })
    const note = (success: boolean) => notePdf({ projectId: project.id, projectName: project.name, success })
    try {
      const [first] = files
      const result = first && files.length === 1 ? await saveOne(first) : await saveAll()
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
      if (signal.aborted) return 'cancelled'
      note(false)
      throw error
    } finally {
      setProgress(null)
    }
  }
  return { progress, run, cancel }
}
