import { useEffect, useEffectEvent, useRef } from 'react'
import { filterScan, type ScanFilter } from '@/data/scanner'
import type { ScanPage } from './scanPages'

const delayMs = 200

/** The filter of one page. Sliders render once they rest; a filter renders at once. */
export function usePageFilter(
  page: ScanPage | undefined,
  mode: 'view' | 'edit',
  cvReady: boolean,
  onUpdate: (id: string, patch: Partial<ScanPage>) => void,
) {
  const { filter = 'auto', brightness = 0, contrast = 0 } = page ?? {}
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  /** The last request for each page: a slower, older one must not win. */
  const latest = useRef(new Map<string, symbol>())

  const render = async (changes: Partial<ScanPage> = {}) => {
    const wanted = page && { ...page, ...changes }
    const source = wanted?.filterSourceBlob ?? wanted?.imageBlob
    if (!cvReady || !wanted?.id || !source) return
    const { id, filter = 'auto', brightness = 0, contrast = 0 } = wanted
    const request = Symbol(id)
    latest.current.set(id, request)
    const imageBlob = await filterScan(source, filter, { brightness, contrast }).catch(() => null)
    // A page that can't be filtered keeps its picture.
    if (imageBlob && latest.current.get(id) === request) onUpdate(id, { imageBlob })
  }
  const renderLater = useEffectEvent(() => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => void render(), delayMs)
  })
  const id = page?.id
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of these begins the wait anew
  useEffect(() => {
    if (mode !== 'edit' || !id) return
    renderLater()
    return () => clearTimeout(timer.current)
  }, [mode, id, brightness, contrast])

  return {
    filter,
    brightness,
    contrast,
    commitFilter(next: ScanFilter) {
      clearTimeout(timer.current)
      if (!page) return
      onUpdate(page.id, { filter: next })
      void render({ filter: next })
    },
    /** The sheet was cut out anew. */
    replaceSheet(changes: Partial<ScanPage>) {
      clearTimeout(timer.current)
      if (!page) return
      onUpdate(page.id, { ...changes, imageBlob: changes.filterSourceBlob ?? page.imageBlob })
      void render(changes)
    },
  }
}
