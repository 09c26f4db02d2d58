export { eventBus, TOPICS } from './eventBus'
