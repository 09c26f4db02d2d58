/*
 * Floats a toolbar over words selected in a scene and turns the choice into a change of that
 * scene. Each selectionchange event is read into a start and an end place, counted by line and
 * character, and kept in state with the position of the toolbar. A style tool applies itself
 * between those places to the stored text and saves it with updateScene, while the menu hands the
 * plain words to addToBreakdown. The line numbers come from the data-line attributes of the drawn
 * text, so the children have to carry them.
 */
import { Bold, Eraser, Highlighter, ListPlus, Underline } from 'lucide-react'
import { type ReactNode, use, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { updateScene } from '@/core/preproduction'
import { breakdownLabel } from '@/data/call-sheets'
import { breakdownCategories } from '@/data/preproduction'
import {
  type RunStyle,
  readScriptText,
  styleScriptText,
  type TextPlace,
  writeScriptText,
} from '@/data/preproduction/script'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { addToBreakdown } from './Breakdown'
import './SelectionTools.css'

/**
 * The places cover the range exactly as selected, while words is trimmed: spaces at its ends can
 * be styled but don't reach the breakdown.
 */
interface Chosen {
  from: TextPlace
  to: TextPlace
  words: string
  /** Where the tools stand on the page. */
  x: number
  y: number
}

const marker = '#ffd54a'
/**
 * Names all four styles with the value undefined, where the other tools name just the one that
 * they set.
 */
const noStyle = { mark: undefined, bold: undefined, italic: undefined, underline: undefined }

/**
 * Counts the characters between the start of the line and the point, so nested bold or mark
 * elements don't matter. With "INT. " plain and "ROOM" bold, offset 2 in the bold text gives at 7.
 * A point outside a line of this text gives null.
 */
function placeOf(text: Element, node: Node, offset: number): TextPlace | null {
  const line = (node instanceof Element ? node : node.parentElement)?.closest('[data-line]')
  if (!line || !text.contains(line)) return null
  const before = document.createRange()
  before.setStart(line, 0)
  before.setEnd(node, offset)
  return { line: Number(line.getAttribute('data-line')), at: before.toString().length }
}

function readSelection(text: Element): Chosen | null {
  const selection = document.getSelection()
  // getRangeAt(0) throws when there is no range, so the count is asked first.
  const range = selection?.rangeCount ? selection.getRangeAt(0) : null
  // Every scene asks: reading the selection is for the one that it lies in.
  const words = range && text.contains(range.commonAncestorContainer) && range.toString().trim()
  // A bare caret or a selection of nothing but spaces trims to "" and counts as no choice.
  if (!range || !words) return null
  const from = placeOf(text, range.startContainer, range.startOffset)
  const to = placeOf(text, range.endContainer, range.endOffset)
  if (!from || !to) return null
  const box = range.getBoundingClientRect()
  // The box is measured from the window, and the scroll offset turns it into a place on the page:
  // top 200 at scrollY 500 gives y 700. x is the middle of the box.
  return { from, to, words, x: box.left + box.width / 2 + window.scrollX, y: box.top + window.scrollY }
}

/** Words that somebody selects in a scene can be marked, or noted as something that it needs. */
export function SelectionTools({ scene, children }: { scene: Scene; children: ReactNode }) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const text = useRef<HTMLDivElement>(null)
  const [chosen, setChosen] = useState<Chosen | null>(null)
  useEffect(() => {
    const follow = () => {
      // The menu of the tools takes the focus, and with it the selection.
      if (document.activeElement?.closest('.selection-tools, .ui-menu')) return
      // A selection that is empty or lies elsewhere gives null, which takes the toolbar away.
      setChosen(text.current && readSelection(text.current))
    }
    document.addEventListener('selectionchange', follow)
    return () => document.removeEventListener('selectionchange', follow)
  }, [])
  // The state is cleared here too, because follow ignores the change of selection while the focus
  // is in the tools or their menu.
  const close = () => {
    document.getSelection()?.removeAllRanges()
    setChosen(null)
  }
  const apply = (style: { [Name in keyof RunStyle]: RunStyle[Name] | undefined }, description: string) => {
    if (!chosen) return
    // Starts from the scene's current body_text, so formatting from earlier tools is kept as the
    // base for this one.
    const lines = styleScriptText(readScriptText(scene.body_text), chosen.from, chosen.to, style)
    updateScene(scene.id, { body_text: writeScriptText(lines) }, { description })
    close()
  }
  const tool = (icon: typeof Bold, label: string, style: Parameters<typeof apply>[0]) => (
    <IconButton icon={icon} label={label} onClick={() => apply(style, label)} />
  )
  return (
    <div ref={text}>
      {children}
      {chosen &&
        !isReadOnly &&
        createPortal(
          <div
            className="selection-tools"
            role="toolbar"
            aria-label={t('script.mark.title', 'Selected words')}
            style={{ left: chosen.x, top: chosen.y }}
            // A press would otherwise take the selection away before it is used.
            onPointerDown={(event) => event.preventDefault()}
          >
            {tool(Highlighter, t('script.mark.highlight', 'Highlight'), { mark: marker })}
            {tool(Bold, t('script.mark.bold', 'Bold'), { bold: true })}
            {tool(Underline, t('script.mark.underline', 'Underline'), { underline: true })}
            {tool(Eraser, t('script.mark.clear', 'Clear formatting'), noStyle)}
            <Menu
              trigger={
                <IconButton icon={ListPlus} label={t('script.breakdown.add', 'Add to the breakdown')} />
              }
              items={breakdownCategories.map((category) => ({
                label: breakdownLabel(category, t),
                onSelect: () => {
                  addToBreakdown(
                    scene,
                    category,
                    chosen.words,
                    t('script.breakdown.add', 'Add to the breakdown'),
                  )
                  close()
                },
              }))}
            />
          </div>,
          // Scenes draw nothing beyond their own edge.
          document.body,
        )}
    </div>
  )
}
