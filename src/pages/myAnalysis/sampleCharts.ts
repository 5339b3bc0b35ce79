import type { ChartOption } from '@/components/displays/chart'

// The charts of the analysis screens. They show sample data.

const createWhiteBorder = (borderWidth: number): object => ({ borderColor: '#fff', borderWidth })
/** The names of the parts of a ring. They are short, so that they fit beside the ring on a phone. */
const partNames = ['One', 'Two', 'Three', 'Four', 'Five']
const toNamedParts = (values: number[]) => values.map((value, index) => ({ value, name: partNames[index]! }))

/** Creates a ring chart whose parts have the given values and colors. */
export const createRing = (values: number[], colors: string[]): ChartOption => ({
  color: colors,
  tooltip: { trigger: 'item' },
  series: [
    {
      type: 'pie',
      // The inner and outer radius in px, so that the ring has the same size on all phones.
      radius: [75, 95],
      itemStyle: createWhiteBorder(2),
      // The lines to the names are short, so that the names fit beside the ring even on the narrowest phone.
      labelLine: { length: 4, length2: 4 },
      data: toNamedParts(values),
    },
  ],
})

/** On a narrow phone the names don't fit beside the ring, so they are shown below it. */
const namesBelowRing = {
  query: { maxWidth: 330 },
  option: {
    legend: { bottom: 0, itemWidth: 14 },
    series: [{ radius: ['36%', '64%'], label: { show: false } }],
  },
}

export const sourcesRing: ChartOption = {
  media: [namesBelowRing],
  color: ['#FF5647', '#FF7E29', '#327FFF', '#34C759'],
  tooltip: { trigger: 'item' },
  series: [
    {
      name: '',
      type: 'pie',
      radius: ['40%', '70%'],
      itemStyle: createWhiteBorder(2),
      data: toNamedParts([1048, 735, 580, 484, 300]),
    },
  ],
}

/** Creates a small ring chart that is filled by a percentage. The percentage is also the text in its center. */
export const createPercentageRing = (percentage: number): ChartOption => ({
  color: ['#327FFF', '#E1EBFF'],
  tooltip: { show: false },
  series: [
    {
      type: 'pie',
      radius: ['70%', '90%'],
      emphasis: { disabled: true },
      label: { show: true, position: 'center', formatter: `${percentage}%`, fontSize: 12 },
      data: toNamedParts([percentage, 100 - percentage]),
    },
  ],
})

const funnelColors = ['#84ABEB', '#74A2EF', '#6399F3', '#5391F7', '#4287FB', '#327FFF']

/** Creates a funnel chart. It shows how many customers or orders each stage has. */
function createFunnel(stages: Record<string, number>): ChartOption {
  const data = Object.entries(stages).map(([name, value]) => ({ name, value }))
  return {
    color: funnelColors,
    tooltip: { trigger: 'item' },
    legend: { orient: 'vertical', left: 'left', top: 'center', data: Object.keys(stages) },
    series: [
      {
        type: 'funnel',
        left: '40%',
        width: '60%',
        top: 20,
        bottom: 20,
        minSize: '10%',
        maxSize: '100%',
        z: 3,
        itemStyle: createWhiteBorder(1),
        label: { position: 'inside', color: '#fff', formatter: '{c}%' },
        data,
      },
    ],
  }
}

export const purchaseFunnel = createFunnel({
  采购客户总数: 10,
  采购线索总数: 10,
  到店客户量: 5,
  采购评估总量: 50,
  采购检测总量: 80,
  采购订单总量: 80,
})
export const retailFunnel = createFunnel({
  零售客户总数: 10,
  零售线索总量: 10,
  意向订单量: 5,
  零售订单总量: 50,
})

export const monthlyCars: ChartOption = {
  tooltip: { trigger: 'axis', triggerOn: 'mousemove|click', formatter: '{b}{c}辆' },
  grid: { top: '5%', left: '5%', right: '3%', bottom: '3%', containLabel: true },
  xAxis: {
    type: 'category',
    boundaryGap: false,
    data: ['1月', '2月', '3月', '4月', '5月', '6月', '7月'],
    axisLine: { show: false },
    axisTick: { alignWithLabel: true },
    axisLabel: { color: '#999' },
    splitLine: { show: false },
  },
  yAxis: {
    type: 'value',
    axisLabel: { inside: true, color: '#999' },
    splitLine: { lineStyle: { type: 'dashed', color: '#ddd' } },
  },
  series: [
    {
      type: 'line',
      smooth: true,
      areaStyle: { opacity: 0.3 },
      itemStyle: {
        color: {
          type: 'linear',
          x: 0,
          y: 0,
          x2: 0,
          y2: 1,
          colorStops: [
            { offset: 0, color: '#005CFF' },
            { offset: 1, color: '#1993FE' },
          ],
        },
      },
      data: [150, 230, 224, 218, 135, 147, 260],
    },
  ],
}

export const dailyAuctions: ChartOption = {
  tooltip: { trigger: 'item' },
  grid: { top: 20, left: 0, right: 0, bottom: 0, containLabel: true },
  xAxis: { type: 'category', data: ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'] },
  yAxis: { type: 'value' },
  series: [{ type: 'bar', data: [120, 200, 150, 80, 70, 110, 130] }],
}

const carsByAge = [20, 10, 10, 10, 20, 30, 50]
/** Creates the bars of one color: one bar for each age group of the stock cars. */
const createBars = (name: string, color: string) => ({
  name,
  type: 'bar',
  itemStyle: { color, borderRadius: [0, 15, 15, 0] },
  data: carsByAge,
})
export const stockAges: ChartOption = {
  tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' } },
  grid: { top: 0, left: 0, right: 10, bottom: 0, containLabel: true },
  xAxis: { type: 'value', boundaryGap: [0, 0.01] },
  yAxis: {
    type: 'category',
    data: ['0~15天', '16~30天', '31~45天', '46~50天', '51~75天', '76~90天', '90天以上'],
  },
  series: [createBars('库存车辆', '#327FFF'), createBars('库存资金', '#FEA502')],
}
