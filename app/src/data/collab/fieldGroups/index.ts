import { createFieldGroupRegistry, type FieldGroupManifest } from './createFieldGroupRegistry'
import { projectDates } from './entityIds'

const period = (kind: string): FieldGroupManifest => {
  const [start, end] = ['start', 'end'].map((side) => `${projectDates}${kind}:*.${side}`) as [string, string]
  return { [start]: { coEditFields: [end] }, [end]: { coEditFields: [start] } }
}

/** The fields of the workspace that write the same thing. Any other field stands for itself. */
export const fieldGroups = createFieldGroupRegistry({
  ...period('prep'),
  ...period('shoot'),
  ...period('return'),
})
