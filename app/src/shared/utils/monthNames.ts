const months = [
  'jan(?:uary?)?|jänner|janvier|gennaio|enero',
  'feb(?:ruary?|er)?|f[ée]vrier|febbraio|febrero',
  'märz?|mrz|mar(?:ch|s|zo)?',
  'apr(?:ile?)?|avril|abril',
  'mai|may|maggio|mayo',
  'jun[ei]?|juin|giugno|junio',
  'jul[iy]?|juillet|luglio|julio',
  'aug(?:ust)?|ao[ûu]t|agosto',
  'sept?(?:i?embre|ember)?|settembre',
  'o[kc]t(?:ober|[ou]bre)?|ottobre',
  'nov(?:i?embre|ember)?',
  'd[eé][zc](?:ember|embre)?|di[cz]i?embre',
]
const monthNames = months.map((names) => new RegExp(`^(?:${names})$`, 'iu'))

/** A month in English, German (also that of Austria), French, Italian or Spanish, as a part of a regular expression. */
export const monthPattern = months.join('|')

/** "März" and "Mar" are 3; 0 for what is no month. */
export const monthOfName = (name: string): number => monthNames.findIndex((names) => names.test(name)) + 1
