/*
 * Turns one neutral question into the request that the chosen provider expects. A caller looks up
 * the provider by its id, picks the model with `modelOf`, and gets address and body from
 * `requestOf`; the key stays out of both. Where `headersOf` exists it puts the key into headers
 * for a direct call, and where it is missing the request names our own proxy instead. Nothing is
 * sent here.
 */
import type { AiProviderId, AiSettings } from '@/data/records/preference-sections/ai'

/** A picture as providers take it: Base64 without what stands before it in a data address. */
export interface AiImage {
  imageBase64?: string
  imageMediaType?: string
}

export interface AiQuestion extends AiImage {
  system: string
  text: string
  maxTokens: number
}

/** A question as its provider documents it, without the key. */
interface AiRequest {
  /**
   * A full address for providers the browser asks itself, but the bare name `ai-proxy` for the one
   * that our server asks.
   */
  url: string
  body: object
}

interface AiProvider {
  name: string
  /** Where people make a key. */
  keyPage: string
  standardModel: string
  /** How the browser hands over the key; missing where our server has to ask. */
  headersOf?: (apiKey: string) => Record<string, string>
  /**
   * `maxTokens` is meant for the answer alone; a provider whose limit also counts thinking adds
   * `roomToThink` to it here.
   */
  requestOf: (question: AiQuestion, model: string) => AiRequest
}

/** Newer models think before they answer, and what they think counts. */
const roomToThink = 4096

export const aiProviders: Readonly<Record<AiProviderId, AiProvider>> = {
  anthropic: {
    name: 'Anthropic (Claude)',
    keyPage: 'https://console.anthropic.com/settings/keys',
    standardModel: 'claude-sonnet-5',
    headersOf: (apiKey) => ({
      'x-api-key': apiKey,
      'anthropic-version': '2023-06-01',
      'anthropic-dangerous-direct-browser-access': 'true',
    }),
    // The picture goes before the text, and its part is left out altogether when there is no
    // Base64 data.
    requestOf: ({ system, text, maxTokens, imageBase64: data, imageMediaType: media_type }, model) => ({
      url: 'https://api.anthropic.com/v1/messages',
      body: {
        model,
        system,
        max_tokens: maxTokens,
        messages: [
          {
            role: 'user',
            content: [
              ...(data ? [{ type: 'image', source: { type: 'base64', media_type, data } }] : []),
              { type: 'text', text },
            ],
          },
        ],
      },
    }),
  },
  openai: {
    name: 'OpenAI (GPT)',
    keyPage: 'https://platform.openai.com/api-keys',
    standardModel: 'gpt-4o-mini',
    // A question with 512 tokens goes out with a limit of 512 + 4096 = 4608, so that thinking
    // doesn't use up the room for the answer.
    requestOf: ({ system, text, maxTokens, imageBase64, imageMediaType }, model) => ({
      url: 'ai-proxy',
      body: {
        model,
        max_completion_tokens: maxTokens + roomToThink,
        response_format: { type: 'json_object' },
        messages: [
          { role: 'system', content: system },
          {
            role: 'user',
            content: [
              ...(imageBase64
                ? [{ type: 'image_url', image_url: { url: `data:${imageMediaType};base64,${imageBase64}` } }]
                : []),
              { type: 'text', text },
            ],
          },
        ],
      },
    }),
  },
  gemini: {
    name: 'Google Gemini',
    keyPage: 'https://aistudio.google.com/apikey',
    standardModel: 'gemini-2.5-flash',
    headersOf: (apiKey) => ({ 'x-goog-api-key': apiKey }),
    // The model is part of the path here, not of the body, so it is encoded: a slash in its name
    // can't open another path segment.
    requestOf: ({ system, text, maxTokens, imageBase64: data, imageMediaType: mimeType }, model) => ({
      url: `https://generativelanguage.googleapis.com/v1beta/models/${encodeURIComponent(model)}:generateContent`,
      body: {
        systemInstruction: { parts: [{ text: system }] },
        contents: [
          { role: 'user', parts: [...(data ? [{ inlineData: { mimeType, data } }] : []), { text }] },
        ],
        generationConfig: {
          maxOutputTokens: maxTokens + roomToThink,
          responseMimeType: 'application/json',
        },
      },
    }),
  },
}

/**
 * Looks at own keys alone, so an inherited name such as `toString` is no provider.
 */
export const isAiProvider = (id: string): id is AiProviderId => Object.hasOwn(aiProviders, id)

/**
 * An empty model name falls back to the standard model too, which `??` would not do.
 */
export const modelOf = ({ models }: Pick<AiSettings, 'models'>, provider: AiProviderId): string =>
  models[provider] || aiProviders[provider].standardModel
