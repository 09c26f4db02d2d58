import { different, filledText, rule, validator } from '../../recordCheck'

const requestStates: unknown[] = ['pending', 'accepted', 'declined']

export const connectionRequests = validator(
  '[Validation] Invalid connected crew request data',
  filledText('from_user_id', '[Validation] Connected crew request missing from_user_id'),
  filledText('to_user_id', '[Validation] Connected crew request missing to_user_id'),
  rule('[Validation] Connected crew request has invalid status', ({ status }) =>
    requestStates.includes(status),
  ),
)

export const connections = validator(
  '[Validation] Invalid connected crew connection data',
  filledText('user_id_a', '[Validation] Connected crew connection missing user_id_a'),
  filledText('user_id_b', '[Validation] Connected crew connection missing user_id_b'),
)

const flag = (field: string) =>
  rule(
    `[Validation] Share settings missing ${field} boolean`,
    ({ [field]: value }) => typeof value === 'boolean',
  )

export const shareSettings = validator(
  '[Validation] Invalid connected crew share settings data',
  filledText('owner_user_id', '[Validation] Share settings missing owner_user_id'),
  filledText('connected_user_id', '[Validation] Share settings missing connected_user_id'),
  flag('share_owned_gear'),
  flag('share_prices'),
)

export const contactMergeMap = validator(
  '[Validation] Invalid contact merge map data',
  filledText('from_contact_id', '[Validation] Contact merge map missing from_contact_id'),
  filledText('to_contact_id', '[Validation] Contact merge map missing to_contact_id'),
  different('from_contact_id', 'to_contact_id', '[Validation] Contact merge map from and to are the same'),
)
