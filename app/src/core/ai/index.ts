export { aiIntegration, aiState } from './aiIntegration'
export { removeAiKey, saveAiKey, unlockAi, useAiKeys } from './aiKeys'
export { type AiImports, useAiImports } from './useAiImports'
export { useAiIntegration } from './useAiIntegration'
