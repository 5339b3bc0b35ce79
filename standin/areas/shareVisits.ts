import { on, ApiError, type ApiCall } from '../api'
import { getCar, toCarRow } from '../records/carViews'
import { saveCustomer } from '../records/customers'
import { now } from '../records/log'
import { MessageClass, MessageCode, sendMessage } from '../records/messages'
import { staff } from '../records/institution'
import { shares, ShareType } from '../records/shares'
import { externalPages } from './contracts'

// The page that a customer sees when they open a shared car. They can leave their phone number there.

/** Finds the requested share. Throws if there is none. */
function getShare({ world, params }: ApiCall) {
  const share = world.get(shares).find(it => it.shareId === Number(params.shareId))
  if (!share) throw new ApiError('A0400', '分享已失效')
  return share
}

/** Returns what the web page shows: title, image and price of the shared car. */
on.get(
  'visits/{shareId}',
  call => {
    const { businessType, businessId, title, picUrl } = getShare(call)
    const car = businessType === ShareType.car ? toCarRow(call.world, getCar(call, businessId)) : undefined
    return { title, picUrl, price: car?.suggestedSellingPrice }
  },
  { open: true },
)
/**
 * Saves the name and phone number that the customer has entered. The staff member who has shared the car gets a
 * message.
 */
on.post(
  'visits/{shareId}',
  call => {
    const { world, params } = call
    const share = getShare(call)
    const customerInfo = { name: params.name, phone: params.phone }
    const sharer = world.get(staff).find(it => it.id === share.userId)
    const { id } = saveCustomer(world, {
      customerInfo,
      storeId: sharer?.storeId ?? 101,
      source: '1005',
    })
    const visit = { customerId: Number(id), viewCount: 1, time: now(), hasLeftPhone: true }
    const otherVisitors = share.visitors.filter(it => it.customerId !== visit.customerId)
    share.visitors = [visit, ...otherVisitors]
    sendMessage(world, {
      pushMessageClass: MessageClass.opportunities,
      fb: MessageCode.opportunity,
      pid: id,
      longMessage: '有客户浏览了您分享的车辆',
      customerName: params.name,
      customerPhone: params.phone,
      customerMessage: `浏览 ${share.title}`,
    })
  },
  { open: true },
)

externalPages['mobile/share'] = `<!doctype html>
<meta name="viewport" content="width=device-width" />
<title>车辆详情</title>
<style>
  body { margin: 0; padding: 16px; font: 15px/1.6 sans-serif; color: #292d33 }
  :is(img, input, button) { display: block; box-sizing: border-box; width: 100%; margin-bottom: 16px; font: inherit }
  :is(input, button) { height: 44px }
</style>
<img alt="" />
<h1></h1>
<p></p>
<form>
  <input name="name" placeholder="您的称呼" required />
  <input name="phone" type="tel" placeholder="手机号码" pattern="1\\d{10}" required />
  <button>预约看车</button>
</form>
<script>
  const [image, title, price, form] = document.body.children
  const visitUrl = '/standin/visits/' + new URLSearchParams(location.search).get('shareId')
  fetch(visitUrl).then(response => response.json()).then(({ data, msg }) => {
    image.src = data?.picUrl ?? ''
    title.textContent = data?.title ?? msg
    price.textContent = data?.price ? data.price + '万' : ''
  })
  form.onsubmit = async event => {
    event.preventDefault()
    const body = new URLSearchParams(new FormData(form))
    const response = await fetch(visitUrl, { method: 'POST', body })
    const { msg } = await response.json()
    form.replaceWith(msg || '已预约，销售顾问会尽快联系您')
  }
</script>`
