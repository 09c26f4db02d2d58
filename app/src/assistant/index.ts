// The application without screens: what AI assistants ask, in the protocol that they speak.

export { openAssistant } from './openAssistant'
