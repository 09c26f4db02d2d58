import { type PDFDocument, PDFName } from '@cantoo/pdf-lib'

/** How a colour lies over a page. `red`, `green` and `blue` go from 0 to 1. */
interface Blend {
  mode: 'Difference' | 'Saturation' | 'Multiply'
  color: { red: number; green: number; blue: number }
}

/** Colours whole pages without touching what stands on them: text stays text. `pages` count from 1. */
export function blendPages(document: PDFDocument, pages: readonly number[], { mode, color }: Blend): void {
  const { context } = document
  const graphicsState = context.register(context.obj({ Type: 'ExtGState', BM: mode, ca: 1 }))
  const { red, green, blue } = color
  for (const number of pages) {
    const page = document.getPage(number - 1)
    const { x, y, width, height } = page.getMediaBox()
    const area = `${x} ${y} ${width} ${height} re f`
    const name = page.node.newExtGState('Blend', graphicsState)
    // The page needs white paper below it: there would be nothing to blend with.
    const before = context.register(context.stream(`q 1 1 1 rg ${area} Q q\n`))
    const after = context.register(context.stream(`\nQ q ${name} gs ${red} ${green} ${blue} rg ${area} Q`))
    if (!page.node.wrapContentStreams(before, after))
      page.node.set(PDFName.Contents, context.obj([before, after]))
  }
}
