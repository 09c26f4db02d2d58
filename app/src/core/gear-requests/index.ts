// Gear that people ask each other for.

export { agreeToQuote, listAgreedGear, moveRentedGear } from './requestSteps'
export { useGearRequests, useRequestStates } from './useGearRequests'
