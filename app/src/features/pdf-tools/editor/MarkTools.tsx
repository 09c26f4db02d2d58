import {
  ArrowUpRight,
  Circle,
  Eraser,
  Highlighter,
  ImagePlus,
  Minus,
  MousePointer2,
  Pencil,
  Redo2,
  Square,
  Type,
  Undo2,
} from 'lucide-react'
import { useRef } from 'react'
import type { ShapeMark } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileInput, IconButton, pictureFiles } from '@/shared/components'
import './MarkTools.css'

/** "select" moves what is there. */
export type MarkTool = 'select' | ShapeMark['kind']

interface MarkToolsProps {
  tool: MarkTool
  onTool: (tool: MarkTool) => void
  onText: () => void
  onPicture: (file: File) => void
  history: { undo: () => void; redo: () => void; canUndo: boolean; canRedo: boolean }
}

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
  const { t } = useTranslation()
  const names = useMarkNames()
  const picker = useRef<HTMLInputElement>(null)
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
    <div className="mark-tools" role="toolbar" aria-label={t('pdfTools.edit-pdf.tools', 'Tools')}>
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
      <span className="gap" />
      <IconButton
        icon={Undo2}
        label={t('pdfTools.edit-pdf.undo', 'Undo')}
        aria-disabled={!history.canUndo}
        onClick={history.undo}
      />
      <IconButton
        icon={Redo2}
        label={t('pdfTools.edit-pdf.redo', 'Redo')}
        aria-disabled={!history.canRedo}
        onClick={history.redo}
      />
    </div>
  )
}
