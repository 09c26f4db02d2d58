/*
 * Builds a project whose one lens is lent by another user, with the given text as their name.
 */
import type { Example } from '../companions'

export const example: Example = async (_project, text) => {
  const lent = { id: 'lent', type: 'shared_connected_crew', _sharedFromUserId: 'kim', _sharedFromName: text }
  const items = [{ id: 'lens', name: 'Velden 50', quantity: 1, providerAssignments: [lent] }]
  return { categories: [{ id: 'lenses', name: 'Lenses', items }] }
}
