import type { EngineClientConfig } from '../../../contracts/engine/accounts';
import { app } from '../../app/registry';
import { addTimeout } from '../../core/timing/waits';
import type { FlagsPort } from '../../platform/flags-port';

declare module '../../app/registry' {
  interface Managers {
    statsigManager: StatsigManager;
  }
}

interface Partners {
  /** The environment's name at the flag service. */
  environment: string;
  /** The flag service's key for this app; empty: the service is off. */
  clientKey: string;
  service?: FlagsPort;
  /** Says where each value comes from. */
  loadConfiguration(): Promise<EngineClientConfig>;
  playerId(): string;
}

/** No screen waits longer for its flags: what is late counts from its arrival. */
const PATIENCE = 5000;

/**
 * Feature flags: constants, gates and experiments, each asked for by name. Readers bring the value that counts
 * when a name resolves to nothing.
 */
export class StatsigManager {
  private config: EngineClientConfig | undefined;
  private initializing: Promise<void> | undefined;
  private isServiceReady = false;
  private readonly cache = new Map<string, unknown>();

  constructor(private readonly partners: Partners) {}

  /** A truthy value is kept for good, any other is resolved again at each read. */
  async get(name: string): Promise<unknown> {
    await this.initialize();
    if (!this.cache.get(name)) this.cache.set(name, this.resolve(name));
    return this.cache.get(name);
  }

  /** Tells the flag service of something that its experiments measure. */
  async logEvent(event: string, value?: string | number, data?: Record<string, unknown>) {
    await this.initialize();
    if (!this.isServiceReady) return;
    try {
      this.partners.service?.logEvent(event, value, data);
    } catch (error) {
      console.warn('[FLAGS] The service took no event.', error);
    }
  }

  private initialize(): Promise<void> {
    this.initializing ??= this.start();
    return this.initializing;
  }

  private async start() {
    const service = this.startService();
    const engine = this.partners.loadConfiguration().then(config => {
      this.config = config;
    });
    const ready = Promise.all([engine, service]);
    ready.then(
      () => this.isServiceReady && void this.reportConfiguration(),
      error => console.warn('[FLAGS] The configuration could not be loaded.', error),
    );
    await addTimeout(ready, PATIENCE).catch(() => undefined);
  }

  private async startService() {
    const { service, clientKey, playerId, environment } = this.partners;
    if (!service || !clientKey) return;
    try {
      await service.initialize(clientKey, { userID: playerId() }, { environment: { tier: environment } });
      this.isServiceReady = true;
    } catch (error) {
      console.warn('[FLAGS] The service is away: defaults hold.', error);
    }
  }

  private resolve(name: string): unknown {
    const { constants = {}, gates = {}, experiments = {} } = this.config ?? {};
    if (Object.hasOwn(constants, name)) return constants[name];
    const service = this.isServiceReady ? this.partners.service : undefined;
    const gate = Object.hasOwn(gates, name) && gates[name];
    if (gate) return service?.checkGate(gate.path) ?? gate.default;
    const entry = Object.hasOwn(experiments, name) && experiments[name];
    if (!entry) return undefined;
    const experiment = service?.getExperiment(entry.experiment);
    const value = experiment?.values[entry.path];
    app.Managers.analytics.logEvent('ab_test', {
      test_id: experiment?.ruleId,
      test_name: entry.experiment,
      test_label: name,
      group_name: entry.path,
      group_value: value,
    });
    return value ?? entry.default;
  }

  private async reportConfiguration() {
    const { constants, gates, experiments } = this.config!;
    const values: Record<string, unknown> = {};
    for (const name of [constants, gates, experiments].flatMap(Object.keys)) {
      values[name] = await this.get(name);
    }
    app.Managers.analytics.logEvent('user_config', {}, values);
  }
}
