// Gear that people ask each other for.

export { agreeToQuote, listAgreedGear, moveRentedGear } from './requestSteps'
export { readGearRequest, useGearRequests, useRequestStates } from './useGearRequests'
