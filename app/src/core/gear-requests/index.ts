// Gear that people ask each other for.

export { mailCalledOff } from './mailCalledOff'
export { agreeToQuote, listAgreedGear, moveRentedGear } from './requestSteps'
export { readGearRequest, useGearRequests, useRequestStates } from './useGearRequests'
