/*
 * Turns a finished timeline into a plain object that can be written as JSON. The values are copied
 * under the names of the record, some of them grouped or renamed, and the segments pass one by one
 * through segmentToJson, where their instants become UTC text.
 */
import type { TimelineSegment } from './day-division.ts';
import type { DayTimeline } from './day-timeline.ts';
import { instantText } from './instant-text.ts';

/** The almanac of a day as it is stored and exchanged. */
export function dayTimelineToJson(timeline: DayTimeline) {
  const { lunar, term, officers } = timeline;
  // A term time that is undefined becomes null, since JSON.stringify would drop the key. The
  // pentad of the term isn't written.
  return {
    rule: 'almanac/1',
    dayPillar: timeline.dayPillar,
    yearPillar: timeline.yearPillar,
    monthPillar: timeline.monthPillar,
    nayin: timeline.nayin,
    lunar: { year: lunar.year, month: lunar.month, day: lunar.day, leap: lunar.isLeapMonth },
    term: {
      current: term.current,
      next: term.next,
      daysSince: term.daysSince,
      daysToNext: term.daysToNext,
      isTermDay: term.isTermDay,
      localTime: term.localTime ?? null,
    },
    moon: { name: timeline.moonPhaseName, elongation: timeline.moonElongation },
    jianchu: officers.jianchu,
    huangdao: officers.huangdao,
    isHuangdao: officers.isHuangdao,
    chong: officers.chong,
    chongZhi: officers.chongZhi,
    xiu: officers.xiu,
    hours: timeline.segments.map(segmentToJson),
    observances: timeline.observances.map(({ id, region, dayIndex, length }) => ({
      id,
      region,
      dayIndex,
      length,
    })),
    standardOffsetMinutes: timeline.standardOffsetMinutes,
    dstOffsetMinutes: timeline.summerOffsetMinutes,
    solarDeltaSeconds: timeline.solarDeltaSeconds,
  };
}

function segmentToJson(segment: TimelineSegment) {
  // Seconds count along the local day, while the texts name instants: the first 子 of 2024-02-10 in
  // Shanghai runs from 0 to 3600, which is 16:00Z to 17:00Z on the 9th.
  return {
    id: segment.key,
    zhi: segment.branch,
    gan: segment.stem,
    pillar: segment.pillar,
    dayPillar: segment.dayPillar,
    nextDay: segment.isNextDay,
    huangdao: segment.huangdao,
    isHuangdao: segment.isHuangdao,
    startSeconds: segment.startSeconds,
    endSeconds: segment.endSeconds,
    startUtc: instantText(segment.startMs),
    endUtc: instantText(segment.endMs),
    startOffsetMinutes: segment.startOffsetMinutes,
    endOffsetMinutes: segment.endOffsetMinutes,
  };
}
