import { postToEdgeFunction } from '@/data/auth'

export const personalDataFileName = 'kelvora-data-export.json'

/** Everything that the backend keeps about the signed-in user, as a file to save. */
export async function requestPersonalDataExport(
  post: (path: string) => Promise<unknown> = postToEdgeFunction,
): Promise<{ blob: Blob; filename: string }> {
  const data = await post('/export-my-data')
  if (!data) throw new Error('Edge function returned an empty body.')
  const text = typeof data === 'string' ? data : JSON.stringify(data, null, 2)
  return { blob: new Blob([text], { type: 'application/json' }), filename: personalDataFileName }
}
