const providerTypes = ['rental', 'owned_user', 'owned_contact', 'crewmember', 'client']

/** What tables write in place of somebody's name. */
const words: Readonly<Record<string, string>> = {
  owned_user:
    'owned own inhouse production needed need required packed pack returned return back eigen eigentum haus produktion ' +
    'eigene eigener eigenes eigenbestand vorhanden selbst mine owngear',
  rental: 'rented rent vendor rentalhouse subrental subrent gemietet miete vermietet verleih zumieten',
  crewmember: 'crew crewowned',
  client: 'client clientowned clientgear customer kunde kundin kundein auftraggeber',
}
const typeByWord = new Map(
  Object.entries(words).flatMap(([type, all]) => all.split(' ').map((word) => [word, type] as const)),
)

/** The provider type that a status text stands for; undefined for none, and for the name of somebody. */
export function mapStatusAlias(status: string): string | undefined {
  const text = status.trim().toLowerCase()
  return providerTypes.includes(text) ? text : typeByWord.get(text.replace(/[^a-z0-9]/g, ''))
}
