import type { TFunction } from 'i18next';
import { useTranslation } from 'react-i18next';
import type { TaskChain } from '@/services/tasks/taskOverview';
import { formatTaskNodeTitle, formatTaskReward, type TranslateTask } from '@/services/tasks/taskRewards';
import { GRAPH_HEIGHT, GRAPH_WIDTH, type GraphPoint, graphCurves, graphPoints } from './chainGraph';
import './InviteChainGraph.css';

type Translate = TFunction<'taskCenter'>;

function nextChainStepText(chain: TaskChain, t: Translate): string {
  const next = chain.nodes.find(({ completed }) => !completed);
  if (!next) return t('chain_complete');
  const reward = formatTaskReward(next.reward, t as TranslateTask);
  return reward ? t('next_reward', { reward }) : t('next_step', { count: next.threshold ?? 0 });
}

function statusText({ node, state }: GraphPoint, t: Translate): string {
  if (state === 'start') return t('chain_origin');
  if (state === 'done') return t('completed');
  return node.threshold ? `${node.progress ?? 0} / ${node.threshold}` : t('not_completed');
}

export function InviteChainGraph({ chain }: { chain: TaskChain }) {
  const { t } = useTranslation('taskCenter');
  const points = graphPoints(chain.nodes);

  return (
    <section className="invite-chain" aria-label={t('invite_chain')}>
      <header>
        <h2>{t('invite_progress', { current: chain.progress, total: chain.total })}</h2>
        <p>{nextChainStepText(chain, t)}</p>
      </header>
      <div className="invite-chain-map">
        <svg viewBox={`0 0 ${GRAPH_WIDTH} ${GRAPH_HEIGHT}`} preserveAspectRatio="none" aria-hidden="true">
          {graphCurves(points).map(({ key, path, state }) => (
            <path key={key} d={path} className={state} />
          ))}
        </svg>
        <ol>
          {points.map((point) => (
            <li
              key={point.node.key}
              className={`invite-chain-node ${point.state}`}
              style={{ left: `${point.xPercent}%`, top: `${(point.y / GRAPH_HEIGHT) * 100}%` }}
              aria-current={point.state === 'current' ? 'step' : undefined}
            >
              <i aria-hidden="true">✦</i>
              <span>
                <strong>
                  {point.state === 'start'
                    ? t('chain_start')
                    : formatTaskNodeTitle(point.node, t as TranslateTask)}
                </strong>
                <small>{statusText(point, t)}</small>
                <em>{formatTaskReward(point.node.reward, t as TranslateTask)}</em>
              </span>
            </li>
          ))}
        </ol>
      </div>
    </section>
  );
}
