import { envelope, on, ApiError } from '../api'
import { failureRecords, type Failure } from '../failures'
import { staff } from '../records/institution'
import { defineRecords } from '../world'
import { createToken, permVersion, tokens } from './auth'
import { seenNotices } from './home'

// Endpoints with which developers and tests change the records of their own browser: POST /standin/standin/…

/** Makes requests fail, to test how the app handles errors. Failures from an earlier call of this endpoint end. */
on.post(
  'standin/failures',
  ({ world, params }) => {
    const failures = world.get(failureRecords)
    failures.clear()
    for (const [path, failure] of Object.entries(params)) failures.set(path, failure as Failure)
  },
  { open: true },
)

/** Signs a user in without a password. The announcement on home isn't shown to this user. */
on.post(
  'standin/signIn',
  ({ world, params }) => {
    const user = world.get(staff).find(it => it.username === params.username)
    if (!user) throw new ApiError('A0201', '账号不存在')
    world.get(seenNotices).add(user.id)
    return createToken(world, user).token
  },
  { open: true },
)

/** Ends all sessions. The server rejects the next request of each phone, so that the users must sign in again. */
on.post(
  'standin/expire',
  ({ world }) => {
    for (const token of world.get(tokens).values()) token.ended = true
  },
  { open: true },
)

/**
 * Gives a user exactly these permissions, for example {"username": "sales", "perms": ["vehicle:add"]}. With its next
 * request, the app notices the change and reloads the permissions.
 */
on.post(
  'standin/permissions',
  ({ world, params }) => {
    const user = world.get(staff).find(it => it.username === params.username)
    if (user) user.perms = params.perms
    world.get(permVersion).number++
  },
  { open: true },
)

/** The usage statistics that the app has uploaded. */
export const statistics = defineRecords(() => [] as unknown[])
on.post(
  'statistics/api/v1/events',
  ({ world, params }) => {
    world.get(statistics).push(params)
  },
  { open: true },
)

/** The external service that finds the location of a phone by its IP address. */
on.get(
  'location/ip/',
  () => envelope({ ret: 'ok', ip: '203.0.113.7', data: ['中国', '浙江', '杭州', '西湖'] }),
  { open: true },
)
