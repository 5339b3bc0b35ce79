import { BarChart, FunnelChart, LineChart, PieChart } from 'echarts/charts'
import {
  GridComponent,
  LegendComponent,
  PolarComponent,
  TitleComponent,
  TooltipComponent,
} from 'echarts/components'
import { init, use } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

// Registers only the parts of the chart library that the screens use. The other parts are not loaded.
use([BarChart, FunnelChart, LineChart, PieChart, CanvasRenderer])
use([GridComponent, LegendComponent, PolarComponent, TitleComponent, TooltipComponent])

interface Series {
  itemStyle?: { color?: unknown; normal?: { color?: unknown } }
  [setting: string]: unknown
}

/** The options of the chart library. As an addition, the color of a series may be a list of gradient stops. */
export interface ChartOption {
  series?: Series[]
  [part: string]: unknown
}

const defaultOption = {
  // The chart is drawn again each time its screen is shown. An animation would be repeated each time.
  animation: false,
  grid: { top: '100px', left: '0', right: '0', bottom: '0' },
  tooltip: { trigger: 'axis' },
}

/** A gradient from top to bottom. */
const createGradient = (colorStops: unknown[]) => ({ type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops })

/** If the color of a series is a list of gradient stops, converts it to the gradient that the chart library expects. */
function applyGradient(series: Series): Series {
  // The gradient stops are in `normal`, the place for styles in older versions of the chart library.
  const { normal, ...otherStyles } = series.itemStyle ?? {}
  const gradientStops = normal?.color
  if (!Array.isArray(gradientStops)) return series
  const itemStyle = { ...otherStyles, ...normal, color: createGradient(gradientStops) }
  return { ...series, itemStyle }
}

/** Draws a chart in an element. Returns a function that removes the chart. */
export function drawChart(element: HTMLElement, option: ChartOption): () => void {
  const chart = init(element)
  const series = option.series?.map(applyGradient)
  chart.setOption({ ...defaultOption, ...option, series })
  return () => chart.dispose()
}
