const months = [
  'jan(?:uary?)?',
  'feb(?:ruary?)?',
  'märz?|mrz|mar(?:ch)?',
  'apr(?:il)?',
  'mai|may',
  'jun[ei]?',
  'jul[iy]?',
  'aug(?:ust)?',
  'sept?(?:ember)?',
  'o[kc]t(?:ober)?',
  'nov(?:ember)?',
  'de[zc](?:ember)?',
]
const monthNames = months.map((names) => new RegExp(`^(?:${names})$`, 'iu'))

/** A month in English or German, whole or shortened, as a part of a regular expression. */
export const monthPattern = months.join('|')

/** "März" and "Mar" are 3; 0 for what is no month. */
export const monthOfName = (name: string): number => monthNames.findIndex((names) => names.test(name)) + 1
