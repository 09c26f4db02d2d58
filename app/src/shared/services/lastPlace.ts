let place = ''

/** Help begins with the page that somebody came from, and leads back there. */
export function rememberPlace(address: string): void {
  if (!address.startsWith('/help')) place = address
}

export const lastPlace = (): string => place
