/*
 * Walks a page's objects lazily, so the page must stay loaded until the loop ends. `open` and
 * `within` call each other to go down into forms, which aren't yielded themselves.
 */
import type { Pdfium } from './openPdfium'

export const objectKinds = { text: 1, path: 2, image: 3, shading: 4, form: 5 } as const

const deepest = 12

/** What a page draws, in that order, also within its forms. */
export function* pageObjects({ engine }: Pdfium, page: number): Generator<number> {
  function* within(form: number, depth: number): Generator<number> {
    for (let index = 0; index < engine.FPDFFormObj_CountObjects(form); index++)
      yield* open(engine.FPDFFormObj_GetObject(form, index), depth)
  }
  function* open(object: number, depth: number): Generator<number> {
    // A form at depth 12 is skipped with its contents, which ends endless nesting.
    if (engine.FPDFPageObj_GetType(object) !== objectKinds.form) yield object
    else if (depth < deepest) yield* within(object, depth + 1)
  }
  for (let index = 0; index < engine.FPDFPage_CountObjects(page); index++)
    yield* open(engine.FPDFPage_GetObject(page, index), 0)
}
