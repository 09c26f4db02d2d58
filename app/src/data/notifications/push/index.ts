export { keepPushInStep, readPushState, turnPushOff, turnPushOn } from './pushOnThisDevice'
