/*
 * Finds the drawing in an area, hands it to an export or clipboard action and turns the outcome
 * into a short message. The three actions returned to the caller go through run, which picks the
 * success or failure text, and a timer empties the status again. The selected node is only held
 * here for the caller.
 */
import { type RefObject, useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { copyDiagramSvg, exportDiagramJpeg, exportDiagramSvg } from '@/shared/components/diagram'
import { reportWarn } from '@/shared/services/logger'
import type { SaveResult } from '@/shared/utils/io/saveFile'

const statusLasts = 2500

/** Saves and copies the drawing inside an area, and says for a moment how that went. */
export function useDiagramExport(area: RefObject<HTMLElement | null>, fileName: string) {
  const { t } = useTranslation()
  const [status, setStatus] = useState('')
  const [selectedNode, setSelectedNode] = useState<string | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Leaving the page stops a pending timer, so it doesn't set state on a component that is gone.
  useEffect(() => () => clearTimeout(timer.current), [])

  const run = async (
    action: (svg: SVGSVGElement) => Promise<SaveResult | undefined>,
    success: string,
    failure: string,
  ) => {
    // Looked up at the moment of the click, so it is the drawing then on the page; without one the
    // action ends with no message.
    const svg = area.current?.querySelector<SVGSVGElement>('svg[data-view-box]')
    if (!svg) return
    let text = success
    try {
      // Who closes the save dialog knows that nothing was saved.
      const result = await action(svg)
      if (result?.status === 'cancelled') return
    } catch (error) {
      reportWarn({ message: failure, error, source: 'useDiagramExport' })
      text = failure
    }
    setStatus(text)
    // A second export within 2500 ms would otherwise lose its message early, when the timer of the
    // first one fires.
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setStatus(''), statusLasts)
  }
  const failed = t('diagram.export.error', 'Export failed')
  return {
    status,
    selectedNode,
    setSelectedNode,
    saveSvg: () =>
      run((svg) => exportDiagramSvg(svg, fileName), t('diagram.export.svgSuccess', 'SVG downloaded'), failed),
    saveJpeg: () =>
      run(
        (svg) => exportDiagramJpeg(svg, fileName),
        t('diagram.export.jpegSuccess', 'JPEG downloaded'),
        failed,
      ),
    copy: () =>
      run(
        async (svg) => {
          await copyDiagramSvg(svg)
          return undefined
        },
        t('diagram.export.copySuccess', 'Copied to clipboard'),
        t('diagram.export.copyFailed', 'Copy failed'),
      ),
  }
}
