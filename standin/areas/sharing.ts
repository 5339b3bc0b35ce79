/*
 * Answers the requests with which a user shares a car, a report, a quotation, a business card or
 * another subject. The first request picks a title and an image for the subject, creates the share
 * record and returns it with a WeChat QR code and, for a car, the photo templates. The other two
 * requests find that record by its `shareId` and fail if there is none: one draws a code for a
 * chosen mini program, the other appends a report to the record. Templates and codes are SVG
 * drawings that reach the app as URLs from `storeDrawing`.
 */
import { SharedSubject, ShareTemplateType } from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCar, toCarRow } from '../records/carViews'
import { now } from '../records/log'
import { staff } from '../records/institution'
import { getQuotation } from '../records/quotations'
import { createShare, shares } from '../records/shares'
import { defineRecords, type World } from '../world'
import { createElement, drawQrCode, storeDrawing, textStyle, maxLines, createSvg, drawText } from './posters'
import { getTicket, toTicketRow } from './tickets'

const service = 'erp-manage-vehicle/share'

/**
 * The templates for the photos of one car. A template is either a frame for each single photo, or a collage of several
 * photos.
 */
export const photoTemplates = defineRecords(world => [
  {
    id: 901,
    type: ShareTemplateType.photoGrid,
    name: '蓝色边框',
    url: storeDrawing(
      world,
      'grid-frame',
      createSvg('<path d="M0 0h750v750H0zM24 24v560h702V24z" fill="#1e6fff" fill-rule="evenodd"/>', 750),
    ),
    locationJson: JSON.stringify([
      createElement(24, 392, {
        field: 'name',
        width: '452px',
        ...maxLines(1),
        ...textStyle(26, '#fff', 700),
      }),
      createElement(24, 408, {
        field: 'suggestedSellingPrice',
        ...textStyle(30, '#ffe27a', 700),
        matchField: { field: 'newCarGuidePrice', marginLeft: '12px', ...textStyle(20, '#fff') },
      } as object),
    ]),
  },
  // The positions in this template can't be read. Developers can see how the app handles such a template.
  { id: 902, type: ShareTemplateType.photoGrid, name: '读不出的模板', locationJson: '{' },
  ...[
    ['精品车源', '#20242b'],
    ['好车推荐', '#1e6fff'],
  ].map(([name, colour], index) => ({
    id: 911 + index,
    type: ShareTemplateType.collage,
    name,
    pictureCount: 3,
    url: storeDrawing(
      world,
      `splice-frame-${index}`,
      createSvg(
        `<path d="M0 0h750v1334H0zM30 180v420h690V180zM30 620v200h335V620zM385 620v200h335V620z" fill="${colour}" fill-rule="evenodd"/>` +
          drawText(name!, 375, 120, 64, '#fff', 'text-anchor="middle" font-weight="700"'),
      ),
    ),
    locationJson: JSON.stringify([
      createElement(30, 180, { field: 'firstImage', width: '690px', height: '420px' }),
      createElement(30, 620, { field: 'secondImage', width: '335px', height: '200px' }),
      createElement(385, 620, { field: 'thirdImage', width: '335px', height: '200px' }),
      createElement(40, 850, {
        field: 'name',
        width: '670px',
        ...maxLines(2),
        ...textStyle(36, '#fff', 700),
      }),
      createElement(40, 960, { field: 'registrationDate', ...textStyle(28, '#fff') }),
      createElement(300, 960, { field: 'drivenDistance', ...textStyle(28, '#fff') }),
      createElement(40, 1020, {
        children: [
          { text: '新车指导价', ...textStyle(26, '#fff') },
          { field: 'newCarGuidePrice', ...textStyle(26, '#fff') },
        ],
      }),
      createElement(40, 1070, {
        children: [
          { text: '特惠价 ', ...textStyle(30, '#ffe27a') },
          { field: 'suggestedSellingPrice', ...textStyle(56, '#ffe27a', 700) },
        ],
      }),
      createElement(40, 1210, {
        field: 'storeName',
        width: '480px',
        ...maxLines(1),
        ...textStyle(30, '#fff'),
      }),
      createElement(40, 1255, { field: 'sharerPhone', ...textStyle(26, '#fff') }),
      createElement(540, 1110, { field: 'qrCode', width: '170px', height: '170px' }),
    ]),
  })),
])

/**
 * Draws the QR code of a shared record and returns its URL. The color in the middle depends on the mini program that
 * opens the record: "dy" is Douyin, and "wx" is WeChat.
 */
function createQrCode(world: World, shareId: unknown, miniProgram: unknown): string {
  // The positions below are fixed numbers that fit a size of 300: 150 is the centre, and 298 puts
  // the id at the bottom edge. A change of the size must move them too.
  const size = 300
  const idText = `<text x="150" y="298" font-size="12" text-anchor="middle">${shareId}</text>`
  // A value other than "dy", even a missing one, gives the green of WeChat.
  const isDouyin = miniProgram === 'dy'
  const color = isDouyin ? '#111' : '#07c160'
  // SVG paints later elements on top, so the circle has to follow the code. Half of its white
  // border lies outside the radius, so it covers 34 + 4 = 38 units in each direction from the
  // centre.
  const art = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">${drawQrCode(0, 0, size)}<circle cx="150" cy="150" r="34" fill="${color}" stroke="#fff" stroke-width="8"/>${idText}</svg>`
  // The name contains both values, because one record can have a code for each mini program:
  // record 5 gives `code-5-wx` and `code-5-dy`.
  return storeDrawing(world, `code-${shareId}-${miniProgram}`, art)
}

/** Returns the title and the image with which a record is shared. They depend on what the user shares. */
function getShareSubject(call: ApiCall, businessType: number): { title: string; picUrl: string } {
  // The meaning of `params.businessId` depends on the type: it identifies a car, a quotation or a
  // ticket. The business card uses `userId` instead.
  const { world, userId, params } = call
  switch (businessType) {
    case SharedSubject.car:
    case SharedSubject.carMaintenanceReport:
    case SharedSubject.carAccidentReport:
    case SharedSubject.carClaimReport:
    case SharedSubject.inspectionReport: {
      // Reports on a car are shared under the name and image of the car itself, so `businessId` is
      // the id of the car here, not of a report.
      const { name, firstImage = '' } = toCarRow(world, getCar(call, params.businessId))
      return { title: name, picUrl: firstImage }
    }
    case SharedSubject.quotation: {
      // The image takes two lookups: `businessId` leads to the quotation, and its `vehicleId`
      // leads to the car.
      const { vehicleId } = getQuotation(call, params.businessId)
      const { firstImage = '' } = toCarRow(world, getCar(call, vehicleId))
      return { title: '报价单', picUrl: firstImage }
    }
    case SharedSubject.ticketMaintenanceReport:
    case SharedSubject.ticketAccidentReport:
    case SharedSubject.ticketClaimReport: {
      const { carName, carImageUrl = '' } = toTicketRow(world, getTicket(call, params.businessId))
      return { title: carName, picUrl: carImageUrl }
    }
    case SharedSubject.businessCard: {
      // The user must have a staff record, because destructuring undefined throws.
      const { nickname, avatar } = world.get(staff).find(it => it.id === userId)!
      // Without the fallback, `String` would turn a missing avatar into the text "undefined" or
      // "null".
      return { title: `${nickname}的名片`, picUrl: String(avatar ?? '') }
    }
    case SharedSubject.sharingRanking:
      return { title: '分享排行榜', picUrl: '' }
    default:
      return { title: '微店', picUrl: '' }
  }
}

on.get(`${service}/getShareInfo`, call => {
  // The cases and the check for templates compare strictly, so text such as "1" must become a
  // number. A missing type becomes NaN, which gets the default title and no templates.
  const businessType = Number(call.params.businessType)
  // The subject is looked up before `createShare` runs, so a lookup that throws leaves no share
  // record behind.
  const info = createShare(call, {
    businessType,
    businessId: call.params.businessId ?? '',
    ...getShareSubject(call, businessType),
  })
  return {
    ...info,
    arcodeUrl: createQrCode(call.world, info.shareId, 'wx'),
    templateList: businessType === SharedSubject.car ? call.world.get(photoTemplates) : [],
  }
})

on.post(`${service}/getQrCode`, ({ world, params }) => {
  // This check comes first, so that no drawing is stored for an unknown id.
  if (!world.get(shares).some(it => it.shareId === Number(params.busId))) {
    throw new ApiError('A0400', '分享记录不存在')
  }
  return createQrCode(world, params.busId, params.qrCodeType)
})

on.put(`${service}/shareSucceed`, ({ world, params }) => {
  const { path, shareId, templateId, templateType } = params
  const share = world.get(shares).find(it => it.shareId === Number(shareId))
  if (!share) throw new ApiError('A0400', '分享记录不存在')
  // Reports are added, not replaced: two reports of the same share leave two entries, in the order
  // of arrival.
  share.reports.push({ path, templateId, templateType, time: now() })
})
