import { mapRecords, nameOf, numberOrNull, record, rowsOf, text, withFields } from '@/shared/utils/shape'
import { type InState, recordList } from '../recordKind'

/** One tool of a workflow, with its place on the canvas. */
export interface PdfWorkflowNode {
  id: string
  type: 'toolNode'
  position: { x: number; y: number }
  data: {
    toolSlug: string
    /** What somebody calls this step, in place of the tool's name. */
    label?: string
    /** Options that somebody set; for all others the tool's own values count. Passwords and files are never kept. */
    options?: Readonly<Record<string, string | number | boolean>>
  }
}

/** What comes out of `source` goes into `target`. */
export interface PdfWorkflowEdge {
  id: string
  source: string
  target: string
}

/** PDF tools that run one after the other. */
export interface PdfWorkflow {
  /** "wf_" and the time at which the workflow was saved. */
  id: string
  name: string
  nodes: PdfWorkflowNode[]
  edges: PdfWorkflowEdge[]
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    pdfWorkflows: InState<typeof pdfWorkflows>
  }
}

const readNode = (node: PdfWorkflowNode): PdfWorkflowNode => {
  const { position, data } = node
  const isSound = typeof record(data).toolSlug === 'string' && Number.isFinite(record(position).x)
  if (isSound && Number.isFinite(position.y)) return node
  return {
    ...node,
    position: { x: numberOrNull(record(position).x) ?? 0, y: numberOrNull(record(position).y) ?? 0 },
    data: { ...record(data), toolSlug: text(record(data).toolSlug) },
  }
}

export const pdfWorkflows = recordList<PdfWorkflow>('pdfWorkflows', {
  placing: ['x', 'y'],
  defaults: () => ({ nodes: [], edges: [] }),
  read: (stored) =>
    withFields(stored, {
      name: nameOf(stored.name),
      nodes: mapRecords<PdfWorkflowNode>(rowsOf(stored.nodes), readNode),
      edges: rowsOf<PdfWorkflowEdge>(stored.edges),
    }),
})
