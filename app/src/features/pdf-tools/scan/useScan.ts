import { useEffect, useReducer, useState } from 'react'
import { cutPaper, filterScan, type ScannerShot, startPaperFinder } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { discardKeptScan, keepScan, readKeptScan } from './keptScan'
import { mostScanPages, noScanPages, scanPagesReducer } from './scanPages'

/** Larger photos take longer and look no better on paper. */
const longestPhoto = 4000

/** The pages of a scan, which outlive the window until they are saved or discarded. */
export function useScan() {
  const { t } = useTranslation()
  const [{ pages, restored }, dispatch] = useReducer(scanPagesReducer, noScanPages)
  const [isLoaded, setIsLoaded] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [cvReady, setCvReady] = useState(false)

  useEffect(() => {
    let isGone = false
    readKeptScan()
      .then((kept) => !isGone && kept.length > 0 && dispatch({ type: 'restore', pages: kept }))
      .catch((error: unknown) => reportWarn({ message: 'An earlier scan is lost', error, source: 'useScan' }))
      .finally(() => !isGone && setIsLoaded(true))
    startPaperFinder().then(
      () => !isGone && setCvReady(true),
      (error: unknown) => reportWarn({ message: 'Scans keep their looks', error, source: 'useScan' }),
    )
    return () => {
      isGone = true
    }
  }, [])
  useEffect(() => {
    if (!isLoaded || !pages.length) return
    keepScan(pages).catch((error: unknown) =>
      reportWarn({ message: 'The scan is in memory only', error, source: 'useScan' }),
    )
  }, [isLoaded, pages])

  const takeShot = async (shot: ScannerShot) => {
    const sheet = await cutPaper(shot)
    const image = await filterScan(sheet, 'auto').catch(() => sheet)
    const id = generateId()
    dispatch({
      type: 'add',
      page: { id, imageBlob: image, filterSourceBlob: sheet, photoBlob: shot.photo, filter: 'auto' },
    })
    return id
  }
  const take = async (shots: readonly (() => Promise<ScannerShot>)[]) => {
    setIsBusy(true)
    let id: string | undefined
    const room = mostScanPages - pages.length
    if (shots.length > room) {
      showToast({
        type: 'info',
        message: t('documentScanner.full', 'A scan has at most {count} pages.', { count: mostScanPages }),
      })
    }
    for (const shot of shots.slice(0, room)) {
      try {
        id = await takeShot(await shot())
      } catch (error) {
        reportWarn({ message: 'A picture could not be added', error, source: 'useScan' })
        showToast({
          type: 'error',
          message: t('documentScanner.unreadable', 'A picture can’t be read. Choose another one.'),
        })
      }
    }
    setIsBusy(false)
    return id
  }
  return {
    pages,
    restored,
    isLoaded,
    isBusy,
    cvReady,
    dispatch,
    addShot: (shot: ScannerShot) => take([async () => shot]),
    addFiles: (files: readonly File[]) =>
      take(
        files.map((file) => async () => ({ photo: await convertToJpeg(file, longestPhoto), corners: null })),
      ),
    discard: () => {
      dispatch({ type: 'clear' })
      void discardKeptScan()
    },
  }
}
