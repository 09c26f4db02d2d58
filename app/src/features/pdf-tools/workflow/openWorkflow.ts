import { useStore } from 'zustand'
import { createJSONStorage, persist } from 'zustand/middleware'
import { createStore } from 'zustand/vanilla'
import type { PdfTool } from '@/data/pdf-tools'
import type { PdfWorkflow, PdfWorkflowNode } from '@/data/records/pdfWorkflows'
import { storageNames } from '@/shared/services/storageNames'
import { generateId } from '@/shared/utils/generateId'
import { isLaidOut, layOut, stepDistance } from './logic/layOut'
import { keptOptions, lastSteps, leadsTo, type Steps } from './logic/steps'

interface OpenWorkflow extends Steps {
  /** Empty until the workflow is saved. */
  name: string
  selected: string | null
  /** Something is not saved yet. */
  isChanged: boolean
}

const nothing: OpenWorkflow = { name: '', nodes: [], edges: [], selected: null, isChanged: false }

/**
 * Stays while somebody signs on another page, and in its tab after a reload. What other devices save never comes in
 * here.
 */
const store = createStore<OpenWorkflow>()(
  persist(() => nothing, {
    name: `${storageNames.localPrefix}open-pdf-workflow`,
    storage: createJSONStorage(() => sessionStorage),
  }),
)
export const useOpenWorkflow = () => useStore(store)
export const getOpenWorkflow = store.getState

const change = (edit: (open: OpenWorkflow) => Partial<OpenWorkflow>) =>
  store.setState((open) => ({ isChanged: true, ...edit(open) }))

/** A copy: edits stay on the canvas until they are saved. */
export const openWorkflow = ({ name, nodes, edges }: Pick<PdfWorkflow, 'name'> & Steps) =>
  store.setState({ ...nothing, name, nodes, edges })

export const nameWorkflow = (name: string) => store.setState({ name, isChanged: false })
export const selectStep = (selected: string | null) => store.setState({ selected })

/** Steps that nobody has moved stay in their rows. */
const inPlace = (before: Steps, after: Steps): Steps => (isLaidOut(before) ? layOut(after) : after)

/** Behind the chosen step, else behind the last one; or alone, where it was dropped. */
export function addStep(toolSlug: string, place?: PdfWorkflowNode['position']): void {
  change(({ nodes, edges, selected }) => {
    const id = generateId()
    const before = nodes.find((node) => node.id === selected) ?? lastSteps({ nodes, edges }).at(-1)
    const position = place ?? freePlace(nodes, before)
    const node: PdfWorkflowNode = { id, type: 'toolNode', position, data: { toolSlug } }
    if (place || !before) return { nodes: [...nodes, node], selected: id }
    // What the chosen step gave to others goes through the new one.
    const moved = edges.map((edge) => (edge.source === before.id ? { ...edge, source: id } : edge))
    const added = [...moved, { id: generateId(), source: before.id, target: id }]
    return { ...inPlace({ nodes, edges }, { nodes: [...nodes, node], edges: added }), selected: id }
  })
}

function freePlace(nodes: PdfWorkflow['nodes'], before: PdfWorkflowNode | undefined) {
  const place = before ? { x: before.position.x + stepDistance.x, y: before.position.y } : { x: 0, y: 0 }
  const isTaken = () =>
    nodes.some(({ position }) => Math.abs(position.x - place.x) < 190 && Math.abs(position.y - place.y) < 90)
  while (isTaken()) place.y += stepDistance.y
  return place
}

/** Removes a step. What came into it goes to those behind it. */
export function removeStep(id: string): void {
  change(({ nodes, edges }) => {
    const sources = edges.filter(({ target }) => target === id)
    const rest = edges.filter(({ source, target }) => source !== id && target !== id)
    const bridged = edges.flatMap((edge) =>
      edge.source === id
        ? sources.map(({ source }) => ({ id: generateId(), source, target: edge.target }))
        : [],
    )
    const isNew = (edge: Steps['edges'][number]) =>
      !rest.some(({ source, target }) => source === edge.source && target === edge.target)
    const left = { nodes: nodes.filter((node) => node.id !== id), edges: [...rest, ...bridged.filter(isNew)] }
    return { ...inPlace({ nodes, edges }, left), selected: null }
  })
}

export const moveStep = (id: string, position: PdfWorkflowNode['position']) =>
  change(({ nodes }) => ({ nodes: nodes.map((node) => (node.id === id ? { ...node, position } : node)) }))

export const setStepOptions = (id: string, tool: PdfTool, values: Readonly<Record<string, unknown>>) =>
  change(({ nodes }) => ({
    nodes: nodes.map((node) =>
      node.id === id ? { ...node, data: { ...node.data, options: keptOptions(tool, values) } } : node,
    ),
  }))

/** Connects or parts two steps. Answers false where results would come back to the same step. */
export function toggleEdge(source: string, target: string): boolean {
  const { nodes, edges } = store.getState()
  const isThere = edges.some((edge) => edge.source === source && edge.target === target)
  if (!isThere && leadsTo({ nodes, edges }, target, source)) return false
  change(() => ({
    edges: isThere
      ? edges.filter((edge) => edge.source !== source || edge.target !== target)
      : [...edges, { id: generateId(), source, target }],
  }))
  return true
}
