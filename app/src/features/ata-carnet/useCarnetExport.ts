import { useEffect, useRef, useState } from 'react'
import { findProject } from '@/core/projects'
import { buildEAtaCsv, type CarnetRow } from '@/data/carnet'
import { exportCarnet } from '@/data/pdf/carnet/exportCarnet'
import { useTranslation } from '@/i18n'
import { exportFile, exportTopic } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import { csvBlob } from '@/shared/utils/io/buildCsv'

/** Hands over the list alone, or everything that the chamber asks for. */
export function useCarnetExport(projectId: string, items: readonly CarnetRow[]) {
  const { t, tPlural, locale } = useTranslation()
  const [progress, setProgress] = useState<number | null>(null)
  const running = useRef<AbortController>(null)
  useEffect(() => () => running.current?.abort(), [])

  const nameOf = () => findProject(projectId)?.name || t('project.untitled', 'Untitled project')
  const fileName = (extension: string) =>
    `${paperFileName({ name: nameOf() }, t('carnet.export.fileName', 'Carnet'))}.${extension}`
  const fail = (error: unknown) => {
    reportError({ message: 'The carnet was not exported', error, source: 'useCarnetExport' })
    showToast({
      type: 'error',
      message: t('carnet.export.failed', 'The carnet was not exported. Try again.'),
    })
  }

  const saveList = async () => {
    try {
      await exportFile(csvBlob(buildEAtaCsv({ items })), fileName('csv'))
    } catch (error) {
      fail(error)
    }
  }
  const saveArchive = async () => {
    const controller = new AbortController()
    running.current = controller
    setProgress(0)
    try {
      const { signal } = controller
      const { blob, skippedPhotos } = await exportCarnet({
        items,
        name: nameOf(),
        locale,
        signal,
        onProgress: setProgress,
      })
      if (signal.aborted) return
      setProgress(null)
      await exportFile(blob, fileName('zip'))
      if (skippedPhotos) {
        showToast({
          type: 'warning',
          topic: exportTopic,
          message: tPlural('carnet.export.skipped', skippedPhotos, {
            one: '{count} photo could not be read and is missing.',
            other: '{count} photos could not be read and are missing.',
          }),
        })
      }
    } catch (error) {
      if (!controller.signal.aborted) fail(error)
    } finally {
      setProgress(null)
    }
  }
  return { progress, saveList, saveArchive, cancel: () => running.current?.abort() }
}
