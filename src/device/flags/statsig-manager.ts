import type { EngineClientConfig } from '../../../contracts/engine/accounts';
import { addTimeout, waitAtMost } from '../../core/timing/waits';
import type { FlagsPort } from '../../platform/ports/flags-port';
import type { LocalStore } from '../../storage/local-store';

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
  store: Pick<LocalStore, 'readJSON' | 'setJSON'>;
  logEvent(name: string, parameters?: Record<string, unknown>, data?: Record<string, unknown>): void;
}

/** No screen waits longer for its flags: what is late counts from its arrival. */
const PATIENCE = 5000;
/** For this launch's configuration, where a screen that shows already can wait for it. */
const MOMENT = 200;
/** The last visit's configuration, which counts until the new one is there. */
const LAST_CONFIGURATION = 'flagConfiguration';

/**
 * Feature flags: constants, gates and experiments, each asked for by name. Readers bring the value that counts
 * when a name resolves to nothing.
 */
export class StatsigManager {
  private config: EngineClientConfig | undefined;
  private initializing: Promise<void> | undefined;
  /** The request for this launch's configuration. */
  private configured = Promise.resolve();
  private readyService: FlagsPort | undefined;
  /** Both have answered or failed: no better value is to come. */
  private isSettled = false;
  private readonly cache = new Map<string, unknown>();

  constructor(private readonly partners: Partners) {}

  /** A truthy value is kept for good, any other is resolved again at each read. */
  async get(name: string): Promise<unknown> {
    await this.initialize();
    const kept = this.cache.get(name);
    if (kept) return kept;
    const value = this.resolve(name);
    if (this.isSettled) this.cache.set(name, value);
    return value;
  }

  /** As `get`, but this launch's configuration has a moment to take the place of the last visit's. */
  async getNew(name: string): Promise<unknown> {
    await this.initialize();
    await waitAtMost(this.configured, MOMENT);
    return this.get(name);
  }

  /** Tells the flag service of something that its experiments measure. */
  async logEvent(event: string, value?: string | number, data?: Record<string, unknown>) {
    await this.initialize();
    try {
      this.readyService?.logEvent(event, value, data);
    } catch (error) {
      console.warn('[FLAGS] The service took no event.', error);
    }
  }

  private initialize(): Promise<void> {
    this.initializing ??= this.start();
    return this.initializing;
  }

  private async start() {
    this.config = this.partners.store.readJSON<EngineClientConfig>(LAST_CONFIGURATION) ?? undefined;
    const configured = this.loadConfiguration();
    this.configured = configured;
    const ready = Promise.all([this.config ?? configured, this.startService()]);
    void ready.then(async () => {
      this.isSettled = true;
      await configured;
      if (this.readyService) void this.reportConfiguration();
    });
    await addTimeout(ready, PATIENCE).catch(() =>
      console.warn('[FLAGS] Defaults hold until the answer comes.'),
    );
  }

  private async loadConfiguration() {
    const { loadConfiguration, store } = this.partners;
    try {
      const config = await loadConfiguration();
      const isEmpty = !Object.values(config).some(part => Object.keys(part).length);
      if (this.config && (isEmpty || JSON.stringify(config) === JSON.stringify(this.config))) return;
      this.config = config;
      this.cache.clear();
      if (!isEmpty) store.setJSON(LAST_CONFIGURATION, config);
    } catch (error) {
      console.warn('[FLAGS] The configuration could not be loaded.', error);
    }
  }

  private async startService() {
    const { service, clientKey, playerId, environment } = this.partners;
    if (!service || !clientKey) return;
    try {
      await service.initialize(clientKey, { userID: playerId() }, { environment: { tier: environment } });
      this.readyService = service;
    } catch (error) {
      console.warn('[FLAGS] The service is away: defaults hold.', error);
    }
  }

  private resolve(name: string): unknown {
    const { constants = {}, gates = {}, experiments = {} } = this.config ?? {};
    if (Object.hasOwn(constants, name)) return constants[name];
    const gate = Object.hasOwn(gates, name) && gates[name];
    if (gate) return this.checkGate(gate);
    const experiment = Object.hasOwn(experiments, name) && experiments[name];
    return experiment ? this.readExperiment(name, experiment) : undefined;
  }

  private checkGate({ path, default: fallback }: EngineClientConfig['gates'][string]): boolean {
    try {
      return this.readyService?.checkGate(path) ?? fallback;
    } catch (error) {
      console.warn(`[FLAGS] The gate "${path}" could not be checked.`, error);
      return fallback;
    }
  }

  private readExperiment(
    label: string,
    { experiment: name, path, default: fallback }: EngineClientConfig['experiments'][string],
  ): unknown {
    const { logEvent } = this.partners;
    try {
      const experiment = this.readyService?.getExperiment(name);
      const value = experiment?.values[path];
      logEvent('ab_test', {
        test_id: experiment?.ruleId,
        test_name: name,
        test_label: label,
        group_name: path,
        group_value: value,
      });
      return value ?? fallback;
    } catch (error) {
      const { name: kind, message } = error as Error;
      logEvent('ab_test_failure', { error_message: `${kind} ${message}` });
      return fallback;
    }
  }

  private async reportConfiguration() {
    const { constants = {}, gates = {}, experiments = {} } = this.config ?? {};
    const values: Record<string, unknown> = {};
    for (const name of [constants, gates, experiments].flatMap(Object.keys)) {
      values[name] = await this.get(name);
    }
    this.partners.logEvent('user_config', undefined, values);
  }
}
