import { orderSteps, type Steps } from './steps'

/** How far steps stand apart. */
export const stepDistance = { x: 228, y: 150 }

/** How many steps stand in a row: as many as fit beside the palette and the options, with the files in front. */
const columns = 2

/** The steps in rows, as one reads. */
export function layOut({ nodes, edges }: Steps): Steps {
  const places = new Map(
    orderSteps({ nodes, edges }).map(({ id }, index) => [
      id,
      { x: (index % columns) * stepDistance.x, y: Math.floor(index / columns) * stepDistance.y },
    ]),
  )
  return { nodes: nodes.map((node) => ({ ...node, position: places.get(node.id) ?? node.position })), edges }
}

/** Whether nobody has moved a step yet. */
export const isLaidOut = (steps: Steps): boolean =>
  layOut(steps).nodes.every(({ position }, index) => {
    const own = steps.nodes[index]?.position
    return own?.x === position.x && own.y === position.y
  })
