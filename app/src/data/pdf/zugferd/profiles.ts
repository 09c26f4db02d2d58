/** How much an e-invoice says, named as EN 16931 and Factur-X 1.0 name it. */
export const ZUGFERD_PROFILE_COMFORT = 'urn:cen.eu:en16931:2017'
export const ZUGFERD_PROFILE_BASIC = `${ZUGFERD_PROFILE_COMFORT}#compliant#urn:factur-x.eu:1p0:basic`

export const pickZugferdProfile = (taxTreatment?: unknown): string =>
  taxTreatment === 'outside_eu' ? ZUGFERD_PROFILE_BASIC : ZUGFERD_PROFILE_COMFORT
