// Gear that people ask each other for.

export { agreeToQuote, moveRentedGear } from './requestSteps'
export { useGearRequests, useRequestStates } from './useGearRequests'
