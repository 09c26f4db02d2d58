import { findPdfTool, type PdfTool, type ToolOption } from '@/data/pdf-tools'
import type { PdfWorkflow, PdfWorkflowNode } from '@/data/records/pdfWorkflows'
import type { Translate } from '@/i18n'

/** Tools and what goes from one to the next, as they lie on the canvas. */
export type Steps = Pick<PdfWorkflow, 'nodes' | 'edges'>

export const toolOf = ({ data }: PdfWorkflowNode): PdfTool | undefined => findPdfTool(data.toolSlug)

/** The name in the catalogue; the slug of a tool that this version doesn't know. */
export const getToolLabel = (slug: string, t: Translate): string => findPdfTool(slug)?.name(t) ?? slug

export const stepLabel = ({ data }: PdfWorkflowNode, t: Translate): string =>
  data.label || getToolLabel(data.toolSlug, t)

/** The steps whose results a step gets, in the order in which they were connected. */
export const sourcesOf = ({ nodes, edges }: Steps, id: string): string[] =>
  edges.flatMap(({ source, target }) =>
    target === id && nodes.some((node) => node.id === source) ? [source] : [],
  )

/** The order in which the steps run. Those of a ring, and all behind it, are missing. */
export function orderSteps(steps: Steps): PdfWorkflowNode[] {
  const ordered: PdfWorkflowNode[] = []
  const done = new Set<string>()
  let waiting = steps.nodes
  while (waiting.length) {
    const next = waiting.find(({ id }) => sourcesOf(steps, id).every((source) => done.has(source)))
    if (!next) break
    ordered.push(next)
    done.add(next.id)
    waiting = waiting.filter((node) => node !== next)
  }
  return ordered
}

/** Whether results of one step reach another. */
export const leadsTo = (steps: Steps, from: string, to: string, seen = new Set<string>()): boolean =>
  from === to ||
  steps.edges.some(({ source, target }) => {
    if (source !== from || seen.has(target)) return false
    seen.add(target)
    return leadsTo(steps, target, to, seen)
  })

export const firstSteps = (steps: Steps): PdfWorkflowNode[] =>
  steps.nodes.filter(({ id }) => !sourcesOf(steps, id).length)

export const lastSteps = ({ nodes, edges }: Steps): PdfWorkflowNode[] =>
  nodes.filter(({ id }) => !edges.some(({ source }) => source === id))

/** Asked for at each start, and never stored. */
export const isAsked = ({ kind }: ToolOption): boolean =>
  kind === 'password' || kind === 'picture' || kind === 'files'

/** Done on the tool's own page, with each file. */
export const isByHand = ({ isByHand = false, options }: PdfTool): boolean =>
  isByHand || Object.values(options).some(({ kind }) => kind === 'byHand')

/** All options of a step: what somebody has set, and the tool's own values for the rest. */
export const stepValues = (tool: PdfTool, { data }: PdfWorkflowNode): Record<string, unknown> => ({
  ...Object.fromEntries(Object.entries(tool.options).map(([id, { value }]) => [id, value])),
  ...data.options,
})

/** The options that are asked for at the start, as things are set. */
export const askedOptions = (tool: PdfTool, values: Readonly<Record<string, unknown>>): string[] =>
  isByHand(tool)
    ? []
    : Object.entries(tool.options).flatMap(([id, option]) =>
        isAsked(option) && option.isShown?.(values) !== false ? [id] : [],
      )

/** What can be stored of a step's values. */
export const keptOptions = (tool: PdfTool, values: Readonly<Record<string, unknown>>) =>
  Object.fromEntries(
    Object.entries(tool.options).flatMap(([id, option]) => {
      const value = values[id]
      return isAsked(option) || value === option.value || typeof value === 'object' || value === undefined
        ? []
        : [[id, value as string | number | boolean]]
    }),
  )
