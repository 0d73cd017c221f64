import { asText, isRecord } from '@/lib/values';
import { getBffBaseUrl } from '@/platform/urls';
import { apiRequest, type RequestPolicy } from '@/services/api/apiRequest';
import { ApiError, refusalText, replyBody } from '@/services/api/replies';
import type { BaziCalculationRequest } from './model/baziData';

/**
 * Lets the server compute a chart, and returns the fields to write to the profile. A failure's message is the
 * server's text, or a key of the profile texts that begins with "error_".
 */
export async function calculateBazi(request: BaziCalculationRequest, token?: RequestPolicy['token']) {
  if (!getBffBaseUrl()) throw new Error('error_bazi_not_configured');
  const response = await apiRequest('/api/bazi/calculate', { json: request }, { token, refresh: true });
  const reply = await replyBody(response);
  if (!response.ok) {
    throw new ApiError(
      refusalText(reply.detail) || asText(reply.error) || 'error_bazi_failed',
      response.status,
      reply,
    );
  }
  if (reply.success !== true || !isRecord(reply.bazi_data)) {
    throw new Error(asText(reply.error) || 'error_bazi_not_saved');
  }
  return {
    bazi_data: reply.bazi_data,
    birth_timezone: asText(reply.birth_timezone) || request.birth_timezone || null,
    birth_utc_offset: reply.birth_utc_offset ?? null,
  };
}
