/*
 * Tests the logic of workflows without a page: which problems are found beforehand, how files pass
 * from step to step, which options are stored, and that saved ids differ. `draw` makes steps from
 * a line of slugs and uses each slug as the id too, so that expectations can name steps by their
 * tools. The run gets stubs in place of real tools, which note the files they are handed.
 */
import { zipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { findPdfTool, type ProcessorOutput } from '@/data/pdf-tools'
import { checkSteps } from './logic/checkSteps'
import { runSteps } from './logic/runSteps'
import { keptOptions, type Steps } from './logic/steps'
import { saveWorkflow } from './useSavedWorkflows'

/** "merge-pdf>compress-pdf" and so on: steps are named by their tools. */
const draw = (lines: string, options: Record<string, Record<string, string>> = {}): Steps => {
  const edges = lines.split(', ').flatMap((line) => {
    const slugs = line.split('>')
    // `slice(1)` shifts the targets by one, so the same index in `slugs` is the source: "a>b>c"
    // gives a to b and b to c.
    return slugs.slice(1).map((target, index) => ({ id: target + index, source: slugs[index] ?? '', target }))
  })
  // A slug that is named twice stays one step. That is how "rotate-pdf>reverse-pages>rotate-pdf"
  // closes a ring, and how two lines meet in one tool.
  const slugs = [...new Set(lines.split(/, |>/))]
  return {
    edges,
    nodes: slugs.map((toolSlug) => ({
      id: toolSlug,
      type: 'toolNode',
      position: { x: 0, y: 0 },
      data: { toolSlug, options: options[toolSlug] },
    })),
  }
}

const pdf = (name: string) => new File([name], name, { type: 'application/pdf' })
const given = (file: File): ProcessorOutput => ({ success: true, result: file, filename: file.name })

// Each row holds the steps, the problems expected by step, and options where they matter. The
// first row has none, because the step that locks the file comes last; in the fourth, another step
// follows it.
it.each<[string, object, Parameters<typeof draw>[1]?]>([
  ['merge-pdf>compress-pdf>encrypt-pdf', {}],
  ['split-pdf>add-watermark', { 'add-watermark': 'options' }, { 'add-watermark': { text: ' ' } }],
  ['rotate-pdf>reverse-pages>rotate-pdf', { 'rotate-pdf': 'ring', 'reverse-pages': 'ring' }],
  ['encrypt-pdf>rotate-pdf', { 'rotate-pdf': 'locked' }],
  ['view-metadata>rotate-pdf', { 'rotate-pdf': 'kind' }],
  ['rotate-pdf>from-the-future', { 'from-the-future': 'unknown' }],
])('knows before it runs what %s lacks', (lines, problems, options) => {
  expect(Object.fromEntries(checkSteps(draw(lines, options)))).toEqual(problems)
})

it('hands on what comes out: parts one by one, files together, and what needs a hand to a person', async () => {
  const steps = draw('split-pdf>organize-pdf>merge-pdf>compress-pdf, rotate-pdf>merge-pdf')
  const seen: string[] = []
  // Two parts in one archive show that a result is unpacked before the next step gets it.
  const parts = zipSync({ 'a 1.pdf': new Uint8Array([1]), 'a 2.pdf': new Uint8Array([2]) })
  const note = (slug: string, files: readonly File[]) =>
    seen.push(`${slug}: ${files.map(({ name }) => name)}`)
  const output = await runSteps(
    steps,
    {
      files: new Map([
        ['split-pdf', [pdf('a.pdf')]],
        ['rotate-pdf', [pdf('cover.pdf')]],
      ]),
      asked: new Map(),
      name: 'Week 7',
    },
    {
      process: async ({ slug }, files) => {
        note(slug, files)
        if (slug === 'split-pdf')
          return { success: true, result: new Blob([parts], { type: 'application/zip' }), filename: 'a.zip' }
        if (slug === 'compress-pdf')
          return { success: false, error: { code: 'NOTHING_TO_GAIN', message: 'As small as it gets' } }
        // Merging is only played here by handing back the first file, which is why "a 1.pdf"
        // reaches the compression.
        return given(files[0] as File)
      },
      askPerson: async ({ slug }, file) => {
        note(`by hand ${slug}`, [file])
        return given(file)
      },
      note: () => {},
    },
  )
  // `rotate-pdf` is drawn last but runs before `merge-pdf`, which waits for both its sources. The
  // files then come in the order of the edges: the two parts first, then the cover.
  expect(seen).toEqual([
    'split-pdf: a.pdf',
    'by hand organize-pdf: a 1.pdf',
    'by hand organize-pdf: a 2.pdf',
    'rotate-pdf: cover.pdf',
    'merge-pdf: a 1.pdf,a 2.pdf,cover.pdf',
    'compress-pdf: a 1.pdf',
  ])
  // The last tool answered NOTHING_TO_GAIN, yet the run succeeds with the file it was given, under
  // the chosen name.
  expect(output).toMatchObject({ success: true, filename: 'Week 7.pdf' })
})

it('keeps no password', () => {
  const tool = findPdfTool('change-permissions')
  // Of these values only `print` may be stored: passwords are asked for at each start, and a value
  // equal to the tool's own isn't kept.
  const kept = tool && keptOptions(tool, { print: 'none', copy: true, owner: 'secret', password: 'secret' })
  expect(kept).toEqual({ print: 'none' })
})

it('keeps both of two workflows that are saved within a millisecond', () => {
  // With the clock held at 1000, the second save finds `wf_1000` taken and moves on to 1001.
  vi.spyOn(Date, 'now').mockReturnValue(1000)
  const ids = ['One', 'Two'].map((name) => saveWorkflow(name, [], []).id)
  // Comes before the check, so that a failing one doesn't leave the clock standing still.
  vi.restoreAllMocks()
  expect(ids).toEqual(['wf_1000', 'wf_1001'])
})
