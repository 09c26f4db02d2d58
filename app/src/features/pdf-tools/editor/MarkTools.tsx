/*
 * Fills the toolbar above a page with the tools for marks. Most buttons choose a mode that the
 * caller keeps in `tool` and that stays pressed, whereas text and picture are no modes: they call
 * the caller at once and leave `tool` alone. A picture is reported only after a file was chosen.
 */
import {
  ArrowUpRight,
  Circle,
  Eraser,
  Highlighter,
  ImagePlus,
  Minus,
  MousePointer2,
  Pencil,
  Square,
  Type,
} from 'lucide-react'
import { useRef } from 'react'
import type { ShapeMark } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileInput, IconButton, pictureFiles } from '@/shared/components'
import type { HistoryButtonsProps } from './HistoryButtons'
import { MarkToolbar } from './MarkToolbar'

/** "select" moves what is there. */
export type MarkTool = 'select' | ShapeMark['kind']

interface MarkToolsProps extends HistoryButtonsProps {
  tool: MarkTool
  onTool: (tool: MarkTool) => void
  onText: () => void
  onPicture: (file: File) => void
}

/**
 * The names are shared by buttons and other labels of marks. The return type demands a name for
 * each kind of shape, so a new kind doesn't compile until it has one here.
 */
export function useMarkNames(): Record<ShapeMark['kind'] | 'select' | 'text' | 'picture', string> {
  const { t } = useTranslation()
  return {
    select: t('pdfTools.edit-pdf.select', 'Move'),
    text: t('pdfTools.edit-pdf.text', 'Text'),
    marker: t('pdfTools.edit-pdf.marker', 'Marker'),
    pen: t('pdfTools.edit-pdf.pen', 'Pen'),
    rectangle: t('pdfTools.edit-pdf.rectangle', 'Rectangle'),
    ellipse: t('pdfTools.edit-pdf.ellipse', 'Ellipse'),
    line: t('pdfTools.edit-pdf.line', 'Line'),
    arrow: t('pdfTools.edit-pdf.arrow', 'Arrow'),
    picture: t('pdfTools.edit-pdf.picture', 'Picture'),
    cover: t('pdfTools.edit-pdf.cover', 'Cover white'),
  }
}

/** What can be put onto a page, and the way back. */
export function MarkTools({ tool, onTool, onText, onPicture, history }: MarkToolsProps) {
  const names = useMarkNames()
  // The picture button clicks this input by script, which opens the browser's own choice of files.
  const picker = useRef<HTMLInputElement>(null)
  // The order here is the order on the toolbar. `as const` keeps each kind as a literal, which
  // `names` and `onTool` need. Unlike the names, a kind left out of this list raises no type
  // error.
  const shapes = [
    ['select', MousePointer2],
    ['marker', Highlighter],
    ['pen', Pencil],
    ['rectangle', Square],
    ['ellipse', Circle],
    ['line', Minus],
    ['arrow', ArrowUpRight],
    ['cover', Eraser],
  ] as const
  return (
    <MarkToolbar history={history}>
      {shapes.map(([kind, icon]) => (
        <IconButton
          key={kind}
          icon={icon}
          label={names[kind]}
          pressed={tool === kind}
          onClick={() => onTool(kind)}
        />
      ))}
      <IconButton icon={Type} label={names.text} onClick={onText} />
      <IconButton icon={ImagePlus} label={names.picture} onClick={() => picker.current?.click()} />
      <FileInput ref={picker} label={names.picture} accept={pictureFiles} onChoose={onPicture} />
    </MarkToolbar>
  )
}
