/*
 * Joins a page, the items on it and the switch between pages, and keeps no state of its own.
 * Items, selection and page number come from the caller, and every action goes back to it with the
 * item's id. `LargePage` supplies the shape of the page, which the boxes need to turn points into
 * places on the screen.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import type { ReactNode } from 'react'
import type { Box, Placed } from '@/data/pdf-tools'
import { LargePage, type PageShape } from '../shell/LargePage'
import { MovableBox } from './MovableBox'
import { PageSwitch } from './PageSwitch'

/**
 * An item serves as its own box. The box given to `onChange` or `renderItem` can therefore carry
 * the item's other fields besides the four numbers. Pages count from 1. Without `onRemove` the
 * boxes get no button for removal and ignore the Delete key.
 */
interface PageBoardProps<Item extends Placed> {
  pdfDocument: PDFDocumentProxy
  page: number
  onPage: (page: number) => void
  items: readonly Item[]
  selected: string | null
  onSelect: (id: string | null) => void
  onChange: (id: string, box: Box) => void
  onRemove?: (id: string) => void
  labelOf: (item: Item) => string
  keepsAspect?: (item: Item) => boolean
  classOf?: (item: Item) => string | undefined
  /** Drawn in points of the page. */
  renderItem: (item: Item, box: Box) => ReactNode
  /** Lies above all items, such as a layer to draw on. */
  renderAbove?: (shape: PageShape) => ReactNode
}

/** One page of a document with what was put onto it, each to be moved, resized and taken away. */
export function PageBoard<Item extends Placed>({
  pdfDocument,
  page,
  onPage,
  items,
  selected,
  onSelect,
  onChange,
  onRemove,
  labelOf,
  keepsAspect,
  classOf,
  renderItem,
  renderAbove,
}: PageBoardProps<Item>) {
  // Items of other pages aren't rendered at all, and their boxes start afresh when the page is
  // shown again.
  return (
    <>
      <LargePage
        pdfDocument={pdfDocument}
        number={page}
        renderHandles={(shape) => (
          <>
            {items
              .filter((item) => item.page === page)
              .map((item) => (
                <MovableBox
                  key={item.id}
                  label={labelOf(item)}
                  box={item}
                  shape={shape}
                  isSelected={item.id === selected}
                  onSelect={() => onSelect(item.id)}
                  onChange={(box) => onChange(item.id, box)}
                  onRemove={onRemove && (() => onRemove(item.id))}
                  keepsAspect={keepsAspect?.(item)}
                  className={classOf?.(item)}
                >
                  {(box) => renderItem(item, box)}
                </MovableBox>
              ))}
            {renderAbove?.(shape)}
          </>
        )}
      />
      {pdfDocument.numPages > 1 && <PageSwitch count={pdfDocument.numPages} page={page} onPage={onPage} />}
    </>
  )
}
