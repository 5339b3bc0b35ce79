import { envelope, on, ApiError } from '../api'
import { failureRecords, type Failure } from '../failures'
import { staff } from '../records/institution'
import { defineRecords } from '../world'
import { addToken, permVersion, tokens } from './auth'
import { seenNotices } from './home'

// What developers and tests do to their world, all by POST to /standin/standin/….

on.post(
  'standin/failures',
  ({ world, params }) => {
    const set = world.get(failureRecords)
    set.clear()
    for (const [path, failure] of Object.entries(params)) set.set(path, failure as Failure)
  },
  { open: true },
)

/** A token without a password, for a user whom no announcement awaits. */
on.post(
  'standin/signIn',
  ({ world, params }) => {
    const user = world.get(staff).find(it => it.username === params.username)
    if (!user) throw new ApiError('A0201', '账号不存在')
    world.get(seenNotices).add(user.id)
    return addToken(world, user).token
  },
  { open: true },
)

/** Ends every sign-in: the next call of each phone is refused. */
on.post(
  'standin/expire',
  ({ world }) => {
    for (const token of world.get(tokens).values()) token.ended = true
  },
  { open: true },
)

/** Gives a user exactly these codes, {"username": "sales", "perms": ["vehicle:add"]}; phones then load them. */
on.post(
  'standin/permissions',
  ({ world, params }) => {
    const user = world.get(staff).find(it => it.username === params.username)
    if (user) user.perms = params.perms
    world.get(permVersion).number++
  },
  { open: true },
)

/** What reached the usage statistics. */
export const statistics = defineRecords(() => [] as unknown[])
on.post('statistics/api/v1/events', ({ world, params }) => void world.get(statistics).push(params), {
  open: true,
})

/** The outside service that finds a phone's place by its address. */
on.get(
  'location/ip/',
  () => envelope({ ret: 'ok', ip: '203.0.113.7', data: ['中国', '浙江', '杭州', '西湖'] }),
  { open: true },
)
