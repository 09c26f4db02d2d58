export { aiIntegration, aiState } from './aiIntegration'
export { removeAiKey, saveAiKey, unlockAi, useAiKeys } from './aiKeys'
export { useAiIntegration } from './useAiIntegration'
