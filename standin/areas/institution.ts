/*
 * Lets users read and change their institution, apply for its certification, and register a new
 * one. The name of an institution is kept in `tenants`, everything else in `institutions`, and
 * both use the same id. Requests for an institution go through `getOwnInstitution`, which refuses
 * foreign ids. Registration takes two steps: `registerCheck` exchanges a verification code for a
 * token that belongs to a phone number, then `register` uses up this token and creates the tenant,
 * the institution and its first staff member.
 */
import dayjs from 'dayjs'
import {
  CertificationStatus,
  CertificationStep,
  ManagedScope,
  type CertificationApply,
  type InstitutionDetail,
  type InstitutionForm,
  type Registration,
} from '@/common/api/types/system'
import { on, getPage, ApiError } from '../api'
import { getNickname, now } from '../records/log'
import { rootRoleId, staff, stores, tenants, type Staff } from '../records/institution'
import { defineRecords, type World } from '../world'
import { getAccounts, createToken } from './auth'
import { seenNotices } from './home'

/**
 * The name is left out because the tenant holds it. The fields of the application are optional,
 * since an institution has none before it applies.
 */
type Institution = Omit<InstitutionForm, 'name'> &
  Partial<CertificationApply> &
  Pick<InstitutionDetail, 'certificationStatus' | 'approvalRecordList'>

const certificationStatusNames: Record<CertificationStatus, string> = {
  [CertificationStatus.rejected]: '审核未通过',
  [CertificationStatus.notApplied]: '未认证',
  [CertificationStatus.inReview]: '审核中',
  [CertificationStatus.certified]: '已认证',
}
const hangzhou = {
  provinceId: '330000',
  provinceName: '浙江省',
  cityId: '330100',
  cityName: '杭州市',
  areaId: '330106',
  areaName: '西湖区',
}

/**
 * The institutions by id. The first institution has not applied for a certification yet, the second one is certified.
 */
const institutions = defineRecords(() => {
  const address = { ...hangzhou, detailAddress: '古墩路 588 号', logoUrl: '/standin/picture/和远.png' }
  const certification = {
    businessLicenseCode: '91440101MA5CXXXX0K',
    businessLicenseImgUrl: '/standin/picture/paper/营业执照.jpg',
    corporationName: '林晓',
    corporationIdCardNumber: '440106199001010010',
    corporationIdCardFront: '/standin/picture/paper/身份证人像面.jpg',
    corporationIdCardBack: '/standin/picture/paper/身份证国徽面.jpg',
    certificationStatus: CertificationStatus.certified,
    approvalRecordList: [
      {
        type: CertificationStep.decision,
        operator: '平台审核',
        optime: '2024-03-05 10:20',
        remark: '资料齐全',
      },
      { type: CertificationStep.application, operator: '林晓', optime: '2024-03-04 16:42' },
    ],
  }
  // These ids must match those in `tenants`, because both records are looked up with the
  // `tenantId` of the user.
  return new Map<number, Institution>([
    [1, { id: 1, ...address, certificationStatus: CertificationStatus.notApplied }],
    [2, { id: 2, ...address, ...certification }],
  ])
})

/**
 * The id must belong to an existing staff member: the `!` only satisfies the compiler, and callers
 * read fields of the result at once.
 */
const getUser = (world: World, id: unknown) => world.get(staff).find(it => it.id === Number(id))!
const isAdministrator = ({ roleIds }: Staff) => roleIds.includes(rootRoleId)

/**
 * Returns the institution of the user. Throws if the id is that of another institution, because users may not read or
 * change other institutions.
 */
function getOwnInstitution(
  world: World,
  userId: number,
  id: unknown,
): { tenant: { name: string }; institution: Institution } {
  const { tenantId } = getUser(world, userId)
  // An id from the path can be text, so "2" must match tenant 2. A missing id becomes `NaN`, which
  // equals nothing, and is refused.
  if (tenantId !== Number(id)) throw new ApiError('A0301', '无权访问该机构')
  return {
    tenant: world.get(tenants).find(it => it.id === tenantId)!,
    institution: world.get(institutions).get(tenantId)!,
  }
}

on.get('erp-system/v1/organizations/{id}/detail', ({ world, userId, params }): InstitutionDetail => {
  const { tenant, institution } = getOwnInstitution(world, userId, params.id)
  const { provinceName, cityName, areaName, certificationStatus } = institution
  return {
    ...institution,
    name: tenant.name,
    location: [provinceName, cityName, areaName].filter(Boolean).join(' '),
    certificationStatusName: certificationStatusNames[certificationStatus],
    orgCertificationStatus: certificationStatus,
    showCertificationApplyBtn: isAdministrator(getUser(world, userId)),
  }
})

on.get('erp-system/v1/organizations/{id}/form', ({ world, userId, params }): InstitutionForm => {
  const { tenant, institution } = getOwnInstitution(world, userId, params.id)
  // Picks the fields one by one, so that certification data and approval records stay out of the
  // form.
  const { id, provinceId, provinceName, cityId, cityName, areaId, areaName, detailAddress, logoUrl } =
    institution
  const address = { provinceId, provinceName, cityId, cityName, areaId, areaName }
  return { id, name: tenant.name, ...address, detailAddress, logoUrl }
})

on.put('erp-system/v1/organizations/{id}/update', ({ world, userId, params }) => {
  const { tenant, institution } = getOwnInstitution(world, userId, params.id)
  const { name, ...fields } = params as InstitutionForm
  // The name goes to the tenant, and the other fields to the institution. Both objects are changed
  // in place, without a separate step to save them.
  tenant.name = name
  // The numeric id comes last, so that it replaces an id that was sent as text.
  Object.assign(institution, fields, { id: Number(params.id) })
})

on.post('erp-system/v1/organizations/certificationApply/submit', call => {
  const { institution } = getOwnInstitution(call.world, call.userId, call.params.id)
  const { certificationStatus } = institution
  // Institutions that have not applied yet or were rejected pass this check, so a new application
  // after a rejection is possible.
  if (
    certificationStatus === CertificationStatus.inReview ||
    certificationStatus === CertificationStatus.certified
  ) {
    throw new ApiError('A0400', '机构已提交认证，请勿重复提交')
  }
  const application = { type: CertificationStep.application, operator: getNickname(call), optime: now() }
  // Later arguments win, so the id, status and records set here replace any that were sent. The
  // new record goes first, which keeps the list ordered from newest to oldest. The old list is
  // still intact when it is read, because all arguments are evaluated before anything is copied.
  Object.assign(institution, call.params as CertificationApply, {
    id: institution.id,
    certificationStatus: CertificationStatus.inReview,
    approvalRecordList: [application, ...(institution.approvalRecordList ?? [])],
  })
})

on.get('erp-system/v1/users/{userId}/personInfo', ({ world, params }) => {
  const user = getUser(world, params.userId)
  const { certificationStatus } = world.get(institutions).get(user.tenantId)!
  return {
    showCertificationLabel: true,
    showCertificationApplyBtn: isAdministrator(user),
    orgCertificationStatus: certificationStatus,
    orgCertificationStatusName: certificationStatusNames[certificationStatus],
  }
})

on.put('erp-system/v1/users/{userId}/avatar', ({ world, userId, params }) => {
  // Uses the id of the caller, not the one in the path, and sets the avatar on all accounts that
  // `getAccounts` returns for this user.
  for (const account of getAccounts(world, getUser(world, userId))) account.avatar = params.avatar
})

// Registration of a new institution

/** The verified phone numbers, by token. To register, the user needs the token of their phone number. */
const verifiedPhones = defineRecords(() => new Map<string, string>())

// No message is sent, because `registerCheck` compares the code with a fixed one.
on.post('erp-system/v1/organizations/sendRegisterVerifyCode', () => {}, { open: true })

on.post(
  'erp-system/v1/organizations/registerCheck',
  ({ world, params: { phoneNumber, verifyCode } }) => {
    if (verifyCode !== '1234') throw new ApiError('A0400', '验证码错误，演示环境为 1234')
    if (world.get(staff).some(it => it.mobile === phoneNumber)) {
      throw new ApiError('A0400', '该手机号已有账号，请直接登录')
    }
    // The token contains characters that must be encoded in a URL.
    const token = `${crypto.randomUUID()}+/%25&=`
    // Ties the token to this number, so that `register` can refuse it together with a different
    // one.
    world.get(verifiedPhones).set(token, phoneNumber)
    return token
  },
  { open: true },
)

on.post(
  'erp-system/v1/organizations/register',
  ({ world, params }) => {
    const { token, phoneNumber, name, ...address } = params as Registration
    // The check for an empty number is necessary: an unknown token yields `undefined`, which would
    // equal a missing phone number.
    if (!phoneNumber || world.get(verifiedPhones).get(token) !== phoneNumber) {
      throw new ApiError('A0400', '注册信息已失效，请重新验证手机号')
    }
    // A token works only once. Sending the same registration again ends in the error above.
    world.get(verifiedPhones).delete(token)
    // The tenant and the institution share this id, and the founder refers to it as `tenantId`.
    // The founder gets an id of their own.
    const id = world.nextId()
    world.get(tenants).push({ id, name })
    world.get(institutions).set(id, {
      id,
      ...address,
      certificationStatus: CertificationStatus.notApplied,
    })
    const founder: Staff = {
      id: world.nextId(),
      tenantId: id,
      username: phoneNumber,
      // A real server sends the password in a text message.
      password: phoneNumber.slice(-6),
      nickname: name,
      mobile: phoneNumber,
      positionId: 1,
      regionId: null,
      storeId: null,
      roleIds: [rootRoleId],
      // The institution has no store yet, and the founder must not manage the stores of other institutions.
      manages: { type: ManagedScope.stores, regionIds: [], storeIds: [] },
      isAdvisor: 0,
      isShareRanking: 1,
      status: 1,
    }
    world.get(staff).push(founder)
    // Home doesn't show the announcement to this user, because it first informs them about their new account.
    world.get(seenNotices).add(founder.id)
    // This token comes from `createToken` and is a different one from the token that proved the
    // phone number.
    return createToken(world, founder).token
  },
  { open: true },
)

// Prepaid vehicle-history reports that the institution has ordered

const reportNames = ['维保记录查询', '出险记录查询', '车况综合查询']
/**
 * The values derive from the index. Order 4, for example, has type 2, 50 reports and a price of
 * 900, and 36 reports are used. Order 3 has only 10 reports, so its use is capped at 10 instead of
 * 27. Every fourth order, starting with order 0, belongs to no store. The others use indexes up to
 * 11, so at least twelve stores must exist.
 */
const reportOrders = defineRecords(world =>
  Array.from({ length: 13 }, (_, index) => {
    // The orders lie 23 days apart, from 2 to 278 days ago. As each lasts a year, none has expired
    // when the records are created.
    const orderTime = dayjs().subtract(index * 23 + 2, 'day')
    const count = [10, 50, 100][index % 3]!
    return {
      type: (index % 3) + 1,
      typeName: reportNames[index % 3],
      payMoney: count * 18,
      count,
      useCount: index ? Math.min(count, index * 9) : null,
      createTime: orderTime.format('YYYY-MM-DD HH:mm'),
      endTime: orderTime.add(1, 'year').format('YYYY-MM-DD'),
      businessTypeName: index % 4 ? '门店充值' : '机构充值',
      storeName: index % 4 ? world.get(stores)[index % 12]!.name : '',
    }
  }),
)
on.post('erp-system/v1/vehicleConditionOrder/app/user/getPage', ({ world, params }) =>
  getPage(world.get(reportOrders), params),
)
