import type { Quad, ScanFilter } from '@/data/scanner'

export interface ScanPage {
  id: string
  /** The page as it is shown and saved. */
  imageBlob: Blob
  /** The straightened sheet: each filter begins with it. */
  filterSourceBlob?: Blob
  /** What the camera took, to choose other corners. */
  photoBlob?: Blob
  /** Chosen by hand, in shares of the photo. */
  corners?: Quad
  filter?: ScanFilter
  /** Brightness and contrast go from -100 to 100. */
  brightness?: number
  contrast?: number
}

export interface ScanPages {
  pages: readonly ScanPage[]
  /** The pages come from a scan that was interrupted, and nobody was told yet. */
  restored: boolean
}

export type ScanPagesAction =
  | { type: 'add'; page: ScanPage }
  | { type: 'update'; id: string; patch: Partial<ScanPage> }
  | { type: 'remove'; id: string }
  | { type: 'reorder'; from: number; to: number }
  | { type: 'undoLast' }
  | { type: 'clear' }
  | { type: 'restore'; pages: readonly ScanPage[] }
  | { type: 'consumeRestoreFlag' }

export const mostScanPages = 50
export const noScanPages: ScanPages = { pages: [], restored: false }

export function scanPagesReducer(state: ScanPages, action: ScanPagesAction): ScanPages {
  const { pages } = state
  switch (action.type) {
    case 'add':
      return pages.length < mostScanPages ? { ...state, pages: [...pages, action.page] } : state
    case 'update':
      return {
        ...state,
        pages: pages.map((page) => (page.id === action.id ? { ...page, ...action.patch } : page)),
      }
    case 'remove':
      return { ...state, pages: pages.filter(({ id }) => id !== action.id) }
    case 'reorder': {
      const moved = pages[action.from]
      if (!moved) return state
      return { ...state, pages: pages.toSpliced(action.from, 1).toSpliced(action.to, 0, moved) }
    }
    case 'undoLast':
      return { ...state, pages: pages.slice(0, -1) }
    case 'clear':
      return { ...state, pages: [] }
    case 'restore':
      return { pages: action.pages, restored: true }
    case 'consumeRestoreFlag':
      return { ...state, restored: false }
    default:
      return state
  }
}
