// Reads papers with an AI of the person’s own, where they switched it on.

export { aiIntegration, aiState } from './aiIntegration'
export { removeAiKey, saveAiKey, unlockAi, useAiKeys } from './aiKeys'
export { readPaperText } from './readPaperText'
export { type AiImports, useAiImports } from './useAiImports'
export { useAiIntegration } from './useAiIntegration'
