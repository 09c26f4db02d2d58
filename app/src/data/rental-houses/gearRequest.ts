/** What a visitor of a public catalogue asks for, without an account. */
export interface PublicGearRequest {
  requester_name: string
  requester_email: string
  requester_phone: string
  requester_company: string
  /** In which they read the page, and get their mails. */
  requester_language: 'de' | 'en'
  project_title: string
  /** First and last shoot day, "YYYY-MM-DD". */
  shoot_start: string
  shoot_end: string
  message: string
  requested_items: {
    name: string
    quantity: number
    owned_gear_id: string
    type?: 'set'
    subItems?: { id: string; name: string; quantity: number }[]
  }[]
}
