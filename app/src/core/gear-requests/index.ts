export { agreeToQuote, moveRentedGear } from './requestSteps'
export { useGearRequests, useRequestStates } from './useGearRequests'
