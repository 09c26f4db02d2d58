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

interface TakenPicture {
  /** As it came, to be shown until its paper is cut out. */
  picture: Blob
  read: () => Promise<ScannerShot>
}

/** The pages of a scan, which outlive the window until they are saved or discarded. */
export function useScan() {
  const { t } = useTranslation()
  const [{ pages, restored }, dispatch] = useReducer(scanPagesReducer, noScanPages)
  const [isLoaded, setIsLoaded] = useState(false)
  const [taking, setTaking] = useState<readonly Blob[]>([])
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
  const take = async (all: readonly TakenPicture[], onPage?: (id: string) => void) => {
    const room = mostScanPages - pages.length
    const taken = all.slice(0, room)
    setTaking((others) => [...others, ...taken.map(({ picture }) => picture)])
    if (all.length > room) {
      showToast({
        type: 'info',
        message: t('documentScanner.full', 'A scan has at most {count} pages.', { count: mostScanPages }),
      })
    }
    for (const { picture, read } of taken) {
      try {
        const id = await takeShot(await read())
        onPage?.(id)
      } catch (error) {
        reportWarn({ message: 'A picture could not be added', error, source: 'useScan' })
        showToast({
          type: 'error',
          message: t('documentScanner.unreadable', 'A picture can’t be read. Choose another one.'),
        })
      }
      setTaking((others) => others.filter((other) => other !== picture))
    }
  }
  return {
    pages,
    restored,
    isLoaded,
    /** Pictures whose paper is being cut out. */
    taking,
    isBusy: taking.length > 0,
    cvReady,
    dispatch,
    /** `onPage` hears of each new page. */
    addShot: (shot: ScannerShot, onPage?: (id: string) => void) =>
      take([{ picture: shot.photo, read: async () => shot }], onPage),
    addFiles: (files: readonly File[], onPage?: (id: string) => void) =>
      take(
        files.map((file) => ({
          picture: file,
          read: async () => ({ photo: await convertToJpeg(file, longestPhoto), corners: null }),
        })),
        onPage,
      ),
    discard: () => {
      dispatch({ type: 'clear' })
      void discardKeptScan()
    },
  }
}
