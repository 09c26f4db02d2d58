const numberedFirst = new Set(['US', 'GB', 'CA', 'AU', 'NZ', 'IE'])
/** Where letters have the number before its street, and the postal code behind the city. */
export const hasNumberFirst = (countryCode = ''): boolean => numberedFirst.has(countryCode)
/** Where a letter names the state, too. */
const withState = new Set(['US', 'CA', 'AU'])

interface Place {
  postalCode?: string | undefined
  city?: string | undefined
  countryCode?: string | undefined
}

/** The line of a letter with its city, as that country writes it: "10119 Berlin", "Los Angeles, CA 90038". */
export const placeLine = ({ postalCode = '', city = '', countryCode = '' }: Place): string =>
  (hasNumberFirst(countryCode) ? [city, postalCode] : [postalCode, city])
    .map((part) => part.trim())
    .filter(Boolean)
    .join(' ')

/** The city as papers name it: "Los Angeles, CA". */
export const cityWithState = (city: string, state: string, countryCode: string): string =>
  city && state && withState.has(countryCode) ? `${city}, ${state}` : city
