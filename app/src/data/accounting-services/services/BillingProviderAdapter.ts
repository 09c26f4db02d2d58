/*
 * Carries the talk with an external accounting program: testing a key, finding and making
 * contacts, sending drafts and reading them back. Subclasses supply paths, headers, payloads and
 * the reading of answers, while the base class owns requests, repeats and errors. Requests go
 * through _apiRequest, and ask puts JSON and the check of the status on top. A new draft is built,
 * validated, completed, sent and then mapped to the app's own form, in that order. Credentials
 * come with each call and are not kept.
 */
import type { BillingDraft } from '@/data/records/billingDrafts'
import { reportError, reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { pause } from '@/shared/utils/pause'
import { nowIso } from '@/shared/utils/plain'
import {
  type Answer,
  answerOf,
  type BillingProviderName,
  type DraftType,
  type ExternalContact,
  type ExternalDraft,
  textOf,
} from '../externalDraft'

export interface Credentials {
  apiKey: string
}

export interface NewContact {
  name: string
  email?: string | undefined
  phone?: string | undefined
  street?: string | undefined
  zip?: string | undefined
  city?: string | undefined
  country?: string | undefined
}

/**
 * Check `success` first: only then does TypeScript know whether there is an identity or an error.
 */
export type ConnectionTest =
  { success: true; identity: string; email?: string } | { success: false; error: string; errorCode: string }

/**
 * `total` is undefined where the program gives no count; `hasMore` is then judged by how full the
 * page is.
 */
export interface ContactPage {
  contacts: ExternalContact[]
  hasMore: boolean
  total: number | undefined
}

/** `code` is "HTTP_<status>", "OFFLINE", or "MAYBE_CREATED" where the answer to a new draft got lost. */
export class ServiceError extends Error {
  /**
   * createContact adds one more value, "NO_ID", for an answer without a contact's id.
   */
  readonly code: string
  /**
   * The caught error or the parsed answer, whichever led here; null if the body was not JSON.
   */
  readonly details: unknown
  constructor(message: string, code: string, details?: unknown) {
    super(message)
    this.code = code
    this.details = details
  }
}

interface AdapterOptions {
  baseUrl: string
  /** How to pause between tries; tests don't wait. */
  wait?: (ms: number) => Promise<void>
}

/**
 * Counts repeats after the first try, so one call sends four requests at most.
 */
const mostRetries = 3
/**
 * Milliseconds for each try, not for the whole call. A question that times out four times takes 4
 * * 30 s plus pauses of 1, 2 and 4 s, so 127 s.
 */
const longestWait = 30_000

/** An accounting program that takes drafts over. The browser asks it itself. */
export abstract class BillingProviderAdapter {
  abstract readonly name: BillingProviderName
  abstract readonly displayName: string
  /** How messages name the program. */
  protected abstract readonly shortName: string
  /**
   * The statuses that testConnection reports as UNAUTHORIZED, with the message to show for them.
   */
  protected abstract readonly invalidKey: { statuses: readonly number[]; error: string }
  /**
   * Each path starts with a slash. Draft paths get "/<id>" appended and the contact path a query,
   * so neither may carry a query of its own.
   */
  protected abstract readonly paths: Readonly<Record<DraftType | 'test' | 'contact', string>>
  /** Where drafts are made, if that is another address than the one at which they are read. */
  protected readonly savePaths: Readonly<Record<DraftType, string>> | undefined
  readonly baseUrl: string
  private readonly wait: (ms: number) => Promise<void>

  /**
   * Must not read `name`, `paths` or other fields of a subclass: they are set only after this
   * constructor has run.
   */
  constructor({ baseUrl, wait = pause }: AdapterOptions) {
    // Paths bring their own slash, and pageOfDraft compares links with this address plus one
    // slash.
    this.baseUrl = baseUrl.replace(/\/+$/, '')
    this.wait = wait
  }

  abstract _buildAuthHeaders(credentials: Credentials): Record<string, string>
  abstract _buildPayload(draft: BillingDraft, draftType: DraftType): Answer
  /**
   * Refuses a payload by throwing; nothing looks at a return value.
   */
  abstract _validatePayload(payload: Answer, draftType: DraftType): void
  /** Adds what only the program knows, such as its own people. */
  protected async complete(payload: Answer, _credentials: Credentials): Promise<Answer> {
    // What this returns is what gets sent. It runs after validation, so additions are not checked,
    // and a dry run skips it.
    return payload
  }
  /**
   * The fields left out of the type are filled in by _mapToExternalDraft.
   */
  protected abstract readDraft(
    answer: Answer,
    draftType: DraftType,
  ): Omit<ExternalDraft, 'id' | 'provider' | 'draftType' | 'projectId' | 'createdAt' | 'updatedAt'>
  protected abstract readIdentity(answer: Answer): { identity: string; email?: string }
  protected abstract contactPayload(contact: NewContact): Answer
  /**
   * Reads both the result of a search and the answer to a new contact; null means that there is
   * none in it.
   */
  protected abstract readFound(answer: unknown): ExternalContact | null
  protected abstract contactsQuery(page: number, pageSize: number): Record<string, string>
  protected abstract readContacts(answer: unknown): Pick<ContactPage, 'contacts' | 'total'>

  /** Repeats what was refused for its haste, and questions that got no answer; a new draft would be there twice. */
  async _apiRequest(
    path: string,
    options: RequestInit,
    credentials: Credentials,
    attempt = 0,
  ): Promise<Response> {
    // Compares with false because some runtimes have a navigator without `onLine`, and undefined
    // must not count as offline.
    if (typeof navigator !== 'undefined' && navigator.onLine === false)
      throw new ServiceError(`${this.shortName} API unavailable while offline`, 'OFFLINE')
    // fetch uses GET where no method is given. Only such requests are repeated after silence,
    // since asking twice makes nothing twice.
    const isQuestion = (options.method ?? 'GET') === 'GET'
    let answer: Response
    try {
      // Each try gets a new timeout. As `options` come after it, a caller's own signal replaces
      // it, while headers are merged and the caller's win.
      answer = await fetch(`${this.baseUrl}${path}`, {
        signal: AbortSignal.timeout(longestWait),
        ...options,
        headers: { ...this._buildAuthHeaders(credentials), ...(options.headers as object) },
      })
    } catch (error) {
      // fetch rejects when the connection fails or time runs out, not for an HTTP error status.
      // The request may have arrived before that, so it is not sent again and the code tells the
      // caller of the doubt.
      if (!isQuestion) {
        throw new ServiceError(
          `${this.displayName} did not answer. The entry may exist there already.`,
          'MAYBE_CREATED',
          error,
        )
      }
      if (attempt >= mostRetries)
        throw new ServiceError(`${this.displayName} did not answer.`, 'OFFLINE', error)
      // Waits 1, 2 and 4 seconds for attempts 0, 1 and 2; attempt 3 has already thrown above.
      await this.wait(1000 * 2 ** attempt)
      return this._apiRequest(path, options, credentials, attempt + 1)
    }
    // After the last try even a 429 is handed back as an answer, so callers still have to look at
    // the status. Other error statuses come back at once.
    if (answer.status !== 429 || attempt >= mostRetries) return answer
    reportWarn({ message: `[${this.shortName}] Rate limited (429), retrying`, source: 'rate-limit' })
    // Up to one random second on top keeps several refused requests from coming back at the same
    // moment.
    await this.wait(1000 * 2 ** attempt + Math.random() * 1000)
    return this._apiRequest(path, options, credentials, attempt + 1)
  }

  /**
   * Logging is not waited for, so it doesn't delay the error that the callers throw on.
   */
  private readonly report = (text: string, error: unknown): void =>
    void reportError({ message: text, error, source: this.name })

  /**
   * A body makes it a POST, no body a GET, and with that decides whether _apiRequest may repeat it
   * after silence.
   */
  private async ask(path: string, credentials: Credentials, failure: string, body?: Answer): Promise<Answer> {
    const options = body ? { method: 'POST', body: JSON.stringify(body) } : {}
    const response = await this._apiRequest(path, options, credentials)
    // A body that isn't JSON becomes null instead of throwing, so that the status still decides. A
    // bare 502 then reads "Failed to get status: 502".
    const answer: unknown = await response.json().catch(() => null)
    if (!response.ok) {
      throw new ServiceError(
        textOf(answerOf(answer).message) || `${failure}: ${response.status}`,
        `HTTP_${response.status}`,
        answer,
      )
    }
    // A list stays one for those that expect it.
    return answer as Answer
  }

  /**
   * Gives failures back as a result instead of throwing. It uses _apiRequest and not ask because
   * it needs the status itself to tell a wrong key from other trouble.
   */
  async testConnection(credentials: Credentials): Promise<ConnectionTest> {
    try {
      const response = await this._apiRequest(this.paths.test, {}, credentials)
      const { status, statusText } = response
      if (response.ok)
        return { success: true, ...this.readIdentity(answerOf(await response.json().catch(() => null))) }
      return this.invalidKey.statuses.includes(status)
        ? { success: false, error: this.invalidKey.error, errorCode: 'UNAUTHORIZED' }
        : { success: false, error: `Connection failed: ${status} ${statusText}`, errorCode: `HTTP_${status}` }
    } catch (error) {
      const message = (error as Error).message || `Failed to connect to ${this.shortName} API`
      return { success: false, error: message, errorCode: 'CONNECTION_ERROR' }
    }
  }

  /** Answers null only where there is none: whoever takes a failed search for that would make a second contact. */
  async findContact(
    { email, name }: { email?: string | undefined; name?: string | undefined },
    credentials: Credentials,
  ): Promise<ExternalContact | null> {
    try {
      // Spreading undefined or an empty string adds nothing, so only filled search terms reach the
      // query.
      const query = new URLSearchParams({ ...(email && { email }), ...(name && { name }) })
      return this.readFound(
        await this.ask(`${this.paths.contact}?${query}`, credentials, 'Failed to find contact'),
      )
    } catch (error) {
      this.report(`${this.shortName} findContact error`, error)
      throw error
    }
  }

  /**
   * Makes a new contact at each call without looking for an existing one, so findContact belongs
   * before it.
   */
  async createContact(contact: NewContact, credentials: Credentials): Promise<ExternalContact> {
    const failure = 'Failed to create contact'
    const answer = await this.ask(this.paths.contact, credentials, failure, this.contactPayload(contact))
    const found = this.readFound(answer)
    if (!found?.id) throw new ServiceError(failure, 'NO_ID', answer)
    return found
  }

  /**
   * Arrow fields keep `this` when they are handed on as plain functions.
   */
  createDraftQuotation = (draft: BillingDraft, credentials: Credentials, options?: { dryRun?: boolean }) =>
    this.createDraft('quotation', draft, credentials, options)

  createDraftInvoice = (draft: BillingDraft, credentials: Credentials, options?: { dryRun?: boolean }) =>
    this.createDraft('invoice', draft, credentials, options)

  private async createDraft(
    draftType: DraftType,
    draft: BillingDraft,
    credentials: Credentials,
    { dryRun = false } = {},
  ): Promise<ExternalDraft> {
    try {
      // Building and validating come before any request, so a draft that is refused here leaves
      // nothing behind in the program.
      const payload = this._buildPayload(draft, draftType)
      this._validatePayload(payload, draftType)
      const path = this.paths[draftType]
      // A dry run goes through the same building, checking and mapping, but sends nothing.
      const answer = dryRun
        ? this.placeholder(path)
        : await this.ask(
            this.savePaths?.[draftType] ?? path,
            credentials,
            `Failed to create ${draftType}`,
            await this.complete(payload, credentials),
          )
      const made = this._mapToExternalDraft(answer, draftType, draft.projectId ?? null)
      // The program has accepted the request by now, so a missing id doesn't mean that no draft
      // was made. The code is the same as for a lost answer.
      if (!made.externalId) {
        const message = `${this.displayName} did not say which draft it made. It may exist there already.`
        throw new ServiceError(message, 'MAYBE_CREATED', answer)
      }
      return made
    } catch (error) {
      this.report(`[${this.shortName}] Failed to create ${draftType}`, error)
      throw error
    }
  }

  /**
   * Carries the number under each name that the adapters read. Status 100 is a draft for sevDesk,
   * and for Lexware an unknown status, which also ends as "draft".
   */
  private placeholder(path: string): Answer {
    const id = 'dry-run-test-id'
    const number = 'DRY-RUN-001'
    const numbers = { voucherNumber: number, orderNumber: number, invoiceNumber: number }
    return { id, ...numbers, version: 1, resourceUri: `${this.baseUrl}${path}/${id}`, status: 100 }
  }

  /**
   * Reads at `paths`, not at `savePaths`. The result has a null project, a new own id and new
   * times, so whoever updates a stored draft must keep those of the stored one.
   */
  async getDraftStatus(
    externalId: string,
    draftType: DraftType,
    credentials: Credentials,
  ): Promise<ExternalDraft> {
    try {
      const path = `${this.paths[draftType]}/${encodeURIComponent(externalId)}`
      return this._mapToExternalDraft(
        await this.ask(path, credentials, 'Failed to get status'),
        draftType,
        null,
      )
    } catch (error) {
      this.report(`[${this.shortName}] Failed to get draft status`, error)
      throw error
    }
  }

  /**
   * Generates a new id at each call, even for the same draft; `externalId` is what stays the same.
   */
  _mapToExternalDraft(answer: Answer, draftType: DraftType, projectId: string | null): ExternalDraft {
    const at = nowIso()
    const found = this.readDraft(answerOf(answer), draftType)
    return {
      id: generateId(),
      provider: this.name,
      draftType,
      projectId,
      ...found,
      createdAt: at,
      updatedAt: at,
    }
  }

  /**
   * Pages count from 0.
   */
  async listContacts(credentials: Credentials, { page = 0, pageSize = 100 } = {}): Promise<ContactPage> {
    try {
      const query = new URLSearchParams(this.contactsQuery(page, pageSize))
      const response = await this._apiRequest(`${this.paths.contact}?${query}`, {}, credentials)
      if (!response.ok)
        throw new ServiceError(`Failed to list contacts: ${response.status}`, `HTTP_${response.status}`)
      const { contacts, total } = this.readContacts(await response.json())
      // With a total of 250 and 100 a page, page 1 gives 200 < 250, so there is more, and page 2
      // gives 300, so there is not. Without a total a full page counts as more, which can lead to
      // one last empty page.
      const hasMore = total === undefined ? contacts.length >= pageSize : (page + 1) * pageSize < total
      return { contacts, hasMore, total }
    } catch (error) {
      this.report(`[${this.shortName}] Failed to list contacts`, error)
      throw error
    }
  }
}
