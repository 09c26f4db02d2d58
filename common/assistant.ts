/** The key by which an assistant acts for a person. */
export interface AssistantKey {
  id: string
  uid: string
  mayWrite: boolean
}

/** What an assistant did, without any content: its owner reads it in the settings. */
export interface AssistantCall {
  tool: string
  /** The kind and the id of the record that it was about. */
  kind?: string | undefined
  id?: string | undefined
}

/** What the server gives to the application that works for an assistant, in place of a browser. */
export interface AssistantSurroundings {
  key: AssistantKey
  /** The address of the server, as the application names it in its requests. */
  origin: string
  anonKey: string
  /** Asks the server with the rights of the key. */
  fetch: (request: Request) => Promise<Response>
  note: (call: AssistantCall) => Promise<void>
  /** The devices that are built into the pages. */
  readCatalogue: () => Promise<unknown>
}

/** Answers requests of the Model Context Protocol. */
export type Assistant = (request: Request) => Promise<Response>

export type OpenAssistant = (surroundings: AssistantSurroundings) => Assistant | Promise<Assistant>
