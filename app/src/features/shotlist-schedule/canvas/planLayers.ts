import type { FloorPlanNode } from '@/data/records/floorPlanNodes'

export const planLayers = ['room', 'things', 'people', 'cameras', 'lights', 'notes'] as const
export type PlanLayer = (typeof planLayers)[number]

const layers: Partial<Record<FloorPlanNode['type'], PlanLayer>> = {
  furniture: 'things',
  prop: 'things',
  actor: 'people',
  camera: 'cameras',
  light: 'lights',
  text: 'notes',
  arrow: 'notes',
}

/** Walls, openings and pictures are the room. */
export const layerOf = ({ type }: Pick<FloorPlanNode, 'type'>): PlanLayer => layers[type] ?? 'room'
