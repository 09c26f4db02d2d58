/*
 * Shows the watermark over a page with the layout function of the data layer, `layOutWatermark`,
 * and draws one `WatermarkPreviewTile` for each place it returns. Size and grid go into the
 * layout; colour, opacity and rotation go straight to the tiles.
 */
import { layOutWatermark } from '@/data/pdf-tools'
import type { PageShape } from '../shell/LargePage'
import { useMarkFont } from './useMarkFont'
import { usePicture } from './usePicture'
import { type MarkLook, WatermarkPreviewTile } from './WatermarkPreviewTile'

interface WatermarkPreviewGridProps {
  /** The options of the tool. */
  values: Readonly<Record<string, unknown>>
  shape: PageShape
}

/** The marks where the file will have them. */
export function WatermarkPreviewGrid({ values, shape }: WatermarkPreviewGridProps) {
  const font = useMarkFont()
  const { fontSizePx, cols, rows, image, ...look } = values as unknown as MarkLook & {
    fontSizePx: number
    cols: number
    rows: number
    image: File | null
  }
  // In text mode the hook gets null, so a picture chosen earlier isn't loaded.
  const picture = usePicture(look.mode === 'image' ? image : null)
  // Whole numbers from 1 to 10: 0 becomes 1, 2.6 becomes 3 and 25 becomes 10.
  const count = (value: number) => Math.min(10, Math.max(1, Math.round(value)))
  const settings = { mode: look.mode, text: look.text, fontSizePx, cols: count(cols), rows: count(rows) }
  // The aspect is undefined until the picture is read; the tiles are laid out again once it is
  // known.
  const tiles = layOutWatermark(settings, shape.width, shape.height, picture?.aspect)
  return tiles.map((tile, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a tile is its place
    <WatermarkPreviewTile key={index} tile={tile} look={look} font={font} picture={picture?.url} />
  ))
}
