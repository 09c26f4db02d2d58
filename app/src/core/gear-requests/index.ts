// Gear that people ask each other for.

export { mailCalledOff } from './mailCalledOff'
export { agreeToQuote, listAgreedGear, moveRentedGear } from './requestSteps'
export { useBorrowedGear } from './useBorrowedGear'
export { readGearRequest, useGearRequests, useRequestStates } from './useGearRequests'
