/** What tells banks apart in countries where people pay to the number of an account: it has the same name in German. */
const names: Readonly<Record<string, string>> = {
  AU: 'BSB',
  CA: 'Transit number',
  GB: 'Sort code',
  US: 'Routing number',
}

/** Undefined where an IBAN says it all. */
export const bankCodeNameOf = (country = 'DE'): string | undefined =>
  Object.hasOwn(names, country) ? names[country] : undefined
